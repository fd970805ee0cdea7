#pragma once

#include "engine/async/Time.h"
#include "engine/scene/Vector.h"

namespace Kas {

/// Decides when a held direction moves the selection: at once when it is new, again after a while, and then at a steady
/// rate.
class MoveRepeater {
 public:
  bool IsDue(Vector2 direction, bool isNew, double delay = 0.5, double interval = 0.1) {
    if (direction == Vector2()) {
      count_ = 0;
      return false;
    }
    constexpr double tolerance = 0.001;  // allows for rounding errors, since the clock counts frames
    bool isSimilar = direction.X * direction_.X + direction.Y * direction_.Y > 0;
    double wait = isSimilar && count_ == 1 ? delay : interval;
    if (!isNew && Time::Unscaled < movedAt_ + wait - tolerance) return false;
    count_ = isSimilar ? count_ + 1 : 1;
    direction_ = direction;
    movedAt_ = Time::Unscaled;
    return true;
  }

 private:
  Vector2 direction_;
  double movedAt_ = 0;
  int count_ = 0;  // successive moves in about the same direction
};

}  // namespace Kas
