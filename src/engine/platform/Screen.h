#pragma once

namespace Kas {

/// The size of the picture, in pixels. It changes only between frames, through the Device.
struct Screen {
  static inline int Width = 1920, Height = 1080;
  static inline int Bar = 0;  // above the picture and below it, in a window that is higher than 4:3
};

}  // namespace Kas
