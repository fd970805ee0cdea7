#pragma once

#include <cstddef>

#include "protocol/game/UpdateFrame.h"

namespace Kas {

/// The base of screens and their parts that follow a mode: when it changes, they leave the old one and enter the new
/// one. A mode is an enumeration or a plain number; modes are compared by their numbers.
template <class T>
class ModeFollower {
 public:
  T GetCurrentMode() const { return mode_; }

 protected:
  ~ModeFollower() = default;

  /// The mode that a frame asks for. Screens that follow none of the core's modes don't override this.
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

/// One transition of a screen that has modes of its own: an event, which it derives from the core's modes, leads from
/// one to the next.
template <class Mode, class Event>
struct ModeTransition {
  Mode From;
  Event On;
  Mode To;
};
/// Returns the mode that an event leads to, or the same mode if no transition fits.
template <class Mode, class Event, size_t Count>
Mode NextMode(const ModeTransition<Mode, Event> (&steps)[Count], Mode mode, Event event) {
  for (auto& step : steps)
    if (step.From == mode && step.On == event) return step.To;
  return mode;
}

}  // namespace Kas
