#pragma once

#include "engine/graphics/Pixels.h"
#include "engine/platform/Screen.h"

namespace Kas {

/// The GPU, through OpenGL ES 3.0. Everything that draws belongs to the main thread.
class Device {
 public:
  /// Takes the context that is current, the window's, with the size of its drawing area in pixels.
  static void Open(int width, int height);
  /// Makes a context and a screen without a window.
  static void OpenOffscreen(int width, int height);
  /// Without it everything can be loaded, measured and gathered, but not drawn.
  static bool IsOpen() { return isOpen; }

  /// A picture is 4:3 or wider. A higher window has it in its middle, between black bars.
  static void Resize(int width, int height);
  static int GetWidth() { return Screen::Width; }
  static int GetHeight() { return Screen::Height; }

  static void Clear();  // the screen, to black
  /// The picture so far. Call it before the window swaps its buffers.
  static Pixels ReadScreen();

 private:
  friend class RenderTarget;
  static void MakeScreen();
  static inline bool isOpen = false;
  static inline unsigned screen = 0;  // the frame buffer of the window, or of the screen without one
};

}  // namespace Kas
