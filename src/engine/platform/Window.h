#pragma once

#include <functional>

namespace Kas {

/// The program's one window on the display, opened with the GPU that draws in it.
class Window {
 public:
  /// Whether there is a display to open it on, and it answers.
  static bool HasDisplay();
  /// Throws, saying what is missing.
  static void Open(int width, int height, bool isFullScreen);
  static void Close();
  static bool IsOpen();
  /// Called when the display ends before the program does, as when the player logs out. It may be in the middle of a
  /// frame; afterwards the program is over.
  static inline std::function<void()> OnLost;

  static void Hide();
  static bool IsSeen();  // it isn't minimised
  static bool IsFullScreen();
  static void SwitchFullScreen();

  /// What has been drawn appears.
  static void Show();
  static void Resize(int width, int height);
  static void ShowPointer(bool isShown);
  /// Only while the player types a text: the input methods of Japanese and Chinese keep all letters for themselves.
  static void TakeText(bool isTyped);
  /// Wayland hears it only from a window that has the focus.
  static void TakeTextAgain();

  /// Hands the system's events since the last call to the event door.
  static void ReadEvents();
};

}  // namespace Kas
