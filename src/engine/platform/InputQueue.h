#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/platform/Input.h"

namespace Kas {

// clang-format off
/// Everything that can happen outside the program.
enum class EventType {
  TouchBegan, TouchMoved, TouchEnded,       // Id: the finger, from 1 on
  MouseMoved, MouseDown, MouseUp, Scrolled, // Id: 0 left, 1 right, 2 middle; Scrolled: Position is in notches
  KeyDown, KeyUp, Typed,                    // Id: a Key; Typed: Text
  PadDown, PadUp, PadMoved,                 // Id: the number in "B00" or "A01"; Position.X is the axis
  PadCame, PadGone,
  Paused, Resumed, FocusGained, FocusLost, Quit
};
// clang-format on

struct OutsideEvent {
  EventType Type;
  int64_t Id = 0;
  Vector2 Position;  // in pixels, from the picture's bottom left corner
  std::string Text;
  bool operator==(const OutsideEvent&) const = default;
};

/// Collects all events from outside the program, and makes the Input of each frame from them. It doesn't matter whether
/// they come from the system, a script or a test.
class InputQueue {
 public:
  static void Push(OutsideEvent event) { arrived.push_back(std::move(event)); }

  /// Makes the Input of the frame that begins now. Each key, finger and button changes at most once in a frame, so that
  /// even a short press is seen. Its other events wait for the following frames.
  static void Latch();
  /// Forgets all input, as at the start.
  static void Reset();
  static bool IsQuitRequested() { return isQuitRequested; }

  /// Called for each event when it takes effect.
  static inline std::function<void(const OutsideEvent&)> Recorder;

 private:
  struct Control {
    int Kind;
    int64_t Id;
    bool operator==(const Control&) const = default;
  };
  static Control GetControl(const OutsideEvent& event);
  static void Apply(const OutsideEvent& event);
  static void UpdateTouch(int64_t id, Vector2 position, TouchPhase phase);
  static void UpdateMouse(const OutsideEvent& event);
  static void SetLastDevice(InputDevice device);

  static inline std::vector<OutsideEvent> arrived, waiting;
  static inline std::vector<Control> changed, postponed;
  static inline bool isQuitRequested = false;
};

}  // namespace Kas
