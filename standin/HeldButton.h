#pragma once

#include <utility>

#include "standin/Frames.h"

namespace Kas::Standin {

/// A button with one meaning for a short press, and another while it's held. A press that began before the first Update
/// doesn't count: it meant something else, such as the way out of a room.
class HeldButton {
 public:
  static constexpr int LongPress = 30;  // frames: half a second, as in the front end

  explicit HeldButton(Game::KaCtrl control) : control_(control) {}

  void Update(const Frames& frames) {  // call it in each frame
    bool isHeld = frames.IsHeld(control_) && (held_ > 0 || frames.IsPressed(control_));
    before_ = std::exchange(held_, isHeld ? held_ + 1 : 0);
  }
  bool WasShort() const { return held_ == 0 && before_ > 0 && before_ < LongPress; }  // a short press has just ended
  bool IsShort() const { return held_ > 0 && held_ < LongPress; }                     // may still become a long press
  bool IsLong() const { return held_ >= LongPress; }

 private:
  Game::KaCtrl control_;
  int held_ = 0, before_ = 0;  // how many frames it has been held, now and in the last frame
};

}  // namespace Kas::Standin
