#pragma once

#include <utility>

#include "engine/async/Time.h"

namespace Kas {

/// A press that means one thing when it is short, and another one while it is held.
class LongPress {
 public:
  LongPress() = default;
  explicit LongPress(double seconds) : seconds_(seconds) {}

  void Follow(bool isHeld) {  // once for each frame
    wasHeld_ = std::exchange(isHeld_, isHeld);
    if (isHeld_ && !wasHeld_) since_ = Time::Unscaled;
  }
  bool WasShort() const { return wasHeld_ && !isHeld_ && !IsLong(); }  // it was just let go
  /// Until the frame in which it is let go, that one included.
  bool IsLong() const { return (isHeld_ || wasHeld_) && Time::Unscaled > since_ + seconds_; }

 private:
  double seconds_ = 0.5, since_ = 0;
  bool isHeld_ = false, wasHeld_ = false;
};

}  // namespace Kas
