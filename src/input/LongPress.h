#pragma once

#include <utility>

#include "engine/async/Time.h"

namespace Kas {

/// Distinguishes short presses of a button from long ones.
class LongPress {
 public:
  LongPress() = default;
  explicit LongPress(double seconds) : seconds_(seconds) {}

  void Update(bool isHeld) {  // call this once in each frame
    wasHeld_ = std::exchange(isHeld_, isHeld);
    if (isHeld_ && !wasHeld_) pressedAt_ = Time::Unscaled;
  }
  bool WasShort() const { return wasHeld_ && !isHeld_ && !IsLong(); }  // true in the frame of the release
  /// Stays true up to and including the frame of the release.
  bool IsLong() const { return (isHeld_ || wasHeld_) && Time::Unscaled > pressedAt_ + seconds_; }

 private:
  double seconds_ = 0.5, pressedAt_ = 0;
  bool isHeld_ = false, wasHeld_ = false;
};

}  // namespace Kas
