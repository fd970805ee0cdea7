#pragma once

#include "engine/graphics/Pixels.h"
#include "engine/platform/Screen.h"

namespace Kas {

/// The GPU, through OpenGL ES 3.0. Only the main thread may draw.
class Device {
 public:
  /// Starts to draw in a window. Its OpenGL context must be current; the size is that of its drawing area, in pixels.
  static void Open(int width, int height);
  /// Starts to draw without a window: makes a context and a screen of its own.
  static void OpenOffscreen(int width, int height);
  /// Whether anything can be drawn. If not, everything can still be loaded, measured and put into batches.
  static bool IsOpen() { return isOpen; }

  /// The picture is 4:3 or wider. A taller window shows it in the middle, between black bars.
  static void Resize(int width, int height);
  static int GetWidth() { return Screen::Width; }
  static int GetHeight() { return Screen::Height; }

  static void Clear();  // the screen, to black
  /// Returns what has been drawn so far. Call it before the window swaps its buffers.
  static Pixels ReadScreen();

 private:
  friend class RenderTarget;
  static void MakeScreen();
  static inline bool isOpen = false;
  static inline unsigned screen = 0;  // the frame buffer of the window, or of the screen without one
};

}  // namespace Kas
