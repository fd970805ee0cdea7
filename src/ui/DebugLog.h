#pragma once

#include <string>

namespace Kas {

/// The text that screens write for the log panel of the debug menu.
struct DebugLog {
  static inline std::string Text;
};

}  // namespace Kas
