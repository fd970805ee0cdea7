#pragma once

namespace Kas {

/// The program's one window with the OpenGL ES 3.0 context that draws in it; off-screen, a surface that nobody sees.
class Window {
 public:
  /// Without a display it can only open off-screen. Throws, saying what is missing.
  static void Open(int width, int height, bool isOffScreen);
  static void Close();
  static bool IsOpen();
  static bool HasDisplay();

  /// What has been drawn appears.
  static void Show();
  static void Resize(int width, int height);
  static void ShowPointer(bool isShown);

  /// Hands the system's events since the last call to the event door.
  static void ReadEvents();
};

}  // namespace Kas
