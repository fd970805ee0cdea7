#pragma once

#include <cstddef>

#include "protocol/game/UpdateFrame.h"

namespace Kas {

/// Follows a mode, in screens and in their parts: leaves the old one and enters the new one when another is asked for.
/// A mode is an enumeration or a plain number; modes are compared by their numbers.
template <class T>
class ModeFollower {
 public:
  T GetCurrentMode() const { return mode_; }

 protected:
  ~ModeFollower() = default;

  /// The mode that a frame asks for. Without one of the core's, a screen stays as it is.
  virtual T GetMode(const Game::UpdateFrame&) { return mode_; }
  virtual void EnterMode(T, const Game::UpdateFrame&) {}
  virtual void ExitMode(T, const Game::UpdateFrame&) {}
  virtual void LogMode(T /*old*/, T /*next*/) {}

  void FollowMode(const Game::UpdateFrame& frame) {
    if (T mode = GetMode(frame); int(mode) != int(mode_)) SetMode(mode, frame);
  }
  void SetMode(T mode, const Game::UpdateFrame& frame) {
    LogMode(mode_, mode);
    ExitMode(mode_, frame);
    mode_ = mode;
    state_ = 0;
    EnterMode(mode, frame);
  }

  T mode_{};
  int state_ = 0;  // a step within the mode
};

/// Some screens have modes of their own, and go on by events, which they make of the core's modes.
template <class Mode, class Event>
struct ModeStep {
  Mode From;
  Event On;
  Mode To;
};
/// The mode after an event. Without a step for it, the same.
template <class Mode, class Event, size_t Count>
Mode NextMode(const ModeStep<Mode, Event> (&steps)[Count], Mode mode, Event event) {
  for (auto& step : steps)
    if (step.From == mode && step.On == event) return step.To;
  return mode;
}

}  // namespace Kas
