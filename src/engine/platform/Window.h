#pragma once

namespace Kas {

/// The program's one window on the display, opened with the GPU that draws in it.
class Window {
 public:
  /// Whether there is a display to open it on.
  static bool HasDisplay();
  /// Throws, saying what is missing.
  static void Open(int width, int height);
  static void Close();
  static bool IsOpen();

  /// What has been drawn appears.
  static void Show();
  static void Resize(int width, int height);
  static void ShowPointer(bool isShown);

  /// Hands the system's events since the last call to the event door.
  static void ReadEvents();
};

}  // namespace Kas
