#pragma once

namespace Kas {

/// The state of something that fades in and out. AppBrowser::ControlAlpha changes it.
struct FadingAlpha {
  float Alpha = 0;
  bool ShouldShow = false;
  double ChangedAt = 0;
};

}  // namespace Kas
