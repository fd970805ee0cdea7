#pragma once

namespace Kas {

/// An alpha that follows a wish; AppBrowser::ControlAlpha moves it.
struct FadingAlpha {
  float Alpha = 0;
  bool WasWished = false;
  double ChangedAt = 0;
};

}  // namespace Kas
