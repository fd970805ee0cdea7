#pragma once

namespace Kas {

/// The windows and pages that every title has.
struct WindowTemplate {
  /// Hands them to the resource cache, which then serves them at once.
  static void RegisterAll();
};

}  // namespace Kas
