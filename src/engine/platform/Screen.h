#pragma once

namespace Kas {

/// The size of the picture, in pixels. It changes only between frames, through the Device.
struct Screen {
  static inline int Width = 1920, Height = 1080;
  static inline int Bar = 0;  // height of the bars above and below the picture, in a window that is taller than 4:3
};

}  // namespace Kas
