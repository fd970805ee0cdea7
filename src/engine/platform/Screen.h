#pragma once

namespace Kas {

/// The size of what the player sees, in pixels. It changes only between frames.
struct Screen {
  static inline int Width = 1280, Height = 720;
};

}  // namespace Kas
