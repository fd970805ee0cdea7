#pragma once

#include <functional>

namespace Kas {

/// The program's only window. Opening it also opens the Device, which draws in it.
class Window {
 public:
  /// Whether there is a display, and it responds.
  static bool HasDisplay();
  /// Opens the window. If that fails, the error says what is missing.
  static void Open(int width, int height, bool isFullScreen);
  static void Close();
  static bool IsOpen();
  /// Called when the display is lost before the program ends, for example because the player logs out. This may happen
  /// in the middle of a frame. The program exits when the callback returns.
  static inline std::function<void()> OnLost;

  static void Hide();
  static bool IsVisible();  // neither minimised nor hidden
  static bool IsFullScreen();
  static void ToggleFullScreen();

  /// Shows the frame that has been drawn.
  static void Present();
  static void Resize(int width, int height);
  static void ShowPointer(bool isShown);
  /// Enables or disables text input. It should be enabled only while the player types a text, because input methods for
  /// Japanese and Chinese then intercept all letter keys.
  static void SetTextInput(bool isEnabled);
  /// Repeats SetTextInput for a window that has just got the focus: before that, Wayland ignores it.
  static void RefreshTextInput();

  /// Hands the system's events since the last call to the input queue.
  static void ReadEvents();
};

}  // namespace Kas
