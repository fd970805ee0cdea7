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
  bool IsCancelled = false;  // it has ended, but nobody let go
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

/// What the player plays with.
enum class Hand { Finger, Mouse, Keys, Pad };

/// What every query of one frame reads: latched once, before anything else in the frame runs.
/// Positions are pixels of the window, from its bottom left corner.
struct Input {
  static const Input& Now() { return now; }

  /// What was used last. All words and signs that tell the player what to press follow it.
  Hand InHand = Hand::Finger;
  Hand LastButtons = Hand::Keys;  // the last of the two that have some
  bool HasButtonsInHand() const { return InHand == Hand::Keys || InHand == Hand::Pad; }

  std::vector<Touch> Touches;  // a lifted finger stays for that frame, as ended
  int TouchCount = 0;          // without the ended ones

  Vector2 MousePosition, Scroll;
  std::bitset<3> MouseHeld;  // left, right, middle
  bool HasMouse = false;     // one was used, and no finger since

  std::bitset<size_t(Key::Count)> KeysHeld, KeysPressed;  // pressed: went down in this frame
  std::bitset<size_t(Key::Count)> KeysTyped;              // pressed, or repeated by the system while held
  std::string TypedText;

  bool HasPad = false;
  float PadAxes[15] = {};      // "A01" to "A15", -1 to 1; a stick's second axis grows downwards
  std::bitset<25> PadButtons;  // "B00" to "B24"

  bool IsHeld(Key key) const { return KeysHeld[size_t(key)]; }
  bool IsPressed(Key key) const { return KeysPressed[size_t(key)]; }

 private:
  friend class EventDoor;
  static Input now;
};

}  // namespace Kas
