#pragma once

#include <utility>

#include "standin/Frames.h"

namespace Kas::Standin {

/// A button that means one thing when it's pressed shortly, and another one while it's held. Who held it before anybody
/// looked meant something else, such as the way out of a room.
class HeldButton {
 public:
  static constexpr int LongPress = 30;  // frames: as long as for the front end

  explicit HeldButton(Game::KaCtrl control) : control_(control) {}

  void Follow(const Frames& frames) {  // once for each frame
    bool isHeld = frames.IsHeld(control_) && (held_ > 0 || frames.IsPressed(control_));
    before_ = std::exchange(held_, isHeld ? held_ + 1 : 0);
  }
  bool WasShort() const { return held_ == 0 && before_ > 0 && before_ < LongPress; }  // it was just let go
  bool IsShort() const { return held_ > 0 && held_ < LongPress; }                     // until now
  bool IsLong() const { return held_ >= LongPress; }

 private:
  Game::KaCtrl control_;
  int held_ = 0, before_ = 0;  // frames, until now and until the last one
};

}  // namespace Kas::Standin
