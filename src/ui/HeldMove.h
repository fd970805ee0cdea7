#pragma once

#include "engine/async/Time.h"
#include "engine/scene/Vector.h"

namespace Kas {

/// When a held direction moves the selection: at once when it is new, again after a while, and then at a steady rate.
class HeldMove {
 public:
  bool IsDue(Vector2 way, bool isNew, double delay = 0.5, double interval = 0.1) {
    if (way == Vector2()) {
      count_ = 0;
      return false;
    }
    constexpr double rounding = 0.001;  // of a clock that counts frames
    bool isSimilar = way.X * way_.X + way.Y * way_.Y > 0;
    double wait = isSimilar && count_ == 1 ? delay : interval;
    if (!isNew && Time::Unscaled < movedAt_ + wait - rounding) return false;
    count_ = isSimilar ? count_ + 1 : 1;
    way_ = way;
    movedAt_ = Time::Unscaled;
    return true;
  }

 private:
  Vector2 way_;
  double movedAt_ = 0;
  int count_ = 0;  // of moves in much the same direction
};

}  // namespace Kas
