#pragma once

namespace Kas {

/// The size of what the player sees, in pixels. It changes only between frames, through the Device.
struct Screen {
  static inline int Width = 1920, Height = 1080;
};

}  // namespace Kas
