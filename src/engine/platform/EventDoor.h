#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/platform/Input.h"

namespace Kas {

// clang-format off
/// Everything that can happen outside the program.
enum class Happening {
  TouchBegan, TouchMoved, TouchEnded,       // Id: the finger, from 1 on
  MouseMoved, MouseDown, MouseUp, Scrolled, // Id: 0 left, 1 right, 2 middle
  KeyDown, KeyUp, Typed,                    // Id: a Key
  PadDown, PadUp, PadMoved,                 // Id: the number in "B00" or "A01"; Position.X is the axis
  PadCame, PadGone,
  Paused, Resumed, FocusGained, FocusLost, Quit
};
// clang-format on

struct OutsideEvent {
  Happening What;
  int64_t Id = 0;
  Vector2 Position;  // pixels from the bottom left corner
  std::string Text;
  bool operator==(const OutsideEvent&) const = default;
};

/// The one door for outside events: the system's, a script's and a test's fill the same Input.
class EventDoor {
 public:
  static void Push(OutsideEvent event) { arrived.push_back(std::move(event)); }

  /// Begins a frame's input. Each key, finger and button changes at most once in a frame, so that a short press is
  /// seen: what else happened to it waits for the next frame.
  static void Latch();
  /// Forgets all input, as at the start.
  static void Reset();
  static bool HasQuit() { return hasQuit; }

  /// Told of each event when it takes effect.
  static inline std::function<void(const OutsideEvent&)> Recorder;

 private:
  struct Control {
    int Kind;
    int64_t Id;
    bool operator==(const Control&) const = default;
  };
  static Control GetControl(const OutsideEvent& event);
  static void Apply(const OutsideEvent& event);
  static void Place(int64_t touch, Vector2 position, TouchPhase phase);
  static void PointMouse(const OutsideEvent& event);
  static void Take(Hand hand);

  static inline std::vector<OutsideEvent> arrived, waiting;
  static inline std::vector<Control> changed, late;
  static inline bool hasQuit = false;
};

}  // namespace Kas
