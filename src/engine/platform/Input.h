#pragma once

#include <bitset>
#include <cstdint>
#include <string>
#include <vector>

#include "engine/scene/Type.h"

namespace Kas {

enum class TouchPhase { Began, Moved, Held, Ended };

struct Touch {
  int64_t Id = 0;  // 0 is the left mouse button
  Vector2 Position;
  TouchPhase Phase = TouchPhase::Began;
  bool IsCancelled = false;  // it has ended, but the player didn't lift the finger
};

// clang-format off
/// The keys that the program asks for, named as on a US keyboard.
enum class Key {
  A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
  D0, D1, D2, D3, D4, D5, D6, D7, D8, D9,
  F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
  Up, Down, Left, Right, Space, Enter, Escape, Tab, Backspace, Delete, Home, End, Shift, Control, Alt,
  Count
};
// clang-format on

/// The device with which the player plays.
enum class InputDevice { Finger, Mouse, Keys, Pad };

/// The state of all input devices in one frame. It is latched before anything else in the frame runs, so that all code
/// sees the same. Positions are in pixels, from the picture's bottom left corner.
struct Input {
  static const Input& Now() { return now; }

  /// The device that was used last. All texts and symbols that say what to press are chosen for it.
  InputDevice LastDevice = InputDevice::Finger;
  InputDevice LastButtonDevice = InputDevice::Keys;  // Keys or Pad, whichever was used last
  bool IsUsingButtons() const { return LastDevice == InputDevice::Keys || LastDevice == InputDevice::Pad; }

  std::vector<Touch> Touches;  // includes fingers that were lifted in this frame, as Ended
  int TouchCount = 0;          // without ended touches

  Vector2 MousePosition, Scroll;
  std::bitset<3> MouseHeld;  // left, right, middle
  bool HasMouse = false;     // a mouse was used, and no finger since then

  std::bitset<size_t(Key::Count)> KeysHeld, KeysPressed;  // pressed: went down in this frame
  std::bitset<size_t(Key::Count)> KeysTyped;              // pressed, or repeated by the system while held
  std::string TypedText;

  bool HasPad = false;
  float PadAxes[15] = {};      // "A01" to "A15", -1 to 1; a stick's second axis grows downwards
  std::bitset<25> PadButtons;  // "B00" to "B24"

  bool IsHeld(Key key) const { return KeysHeld[size_t(key)]; }
  bool IsPressed(Key key) const { return KeysPressed[size_t(key)]; }

 private:
  friend class InputQueue;
  static Input now;
};

}  // namespace Kas
