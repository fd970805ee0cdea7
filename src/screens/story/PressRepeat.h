#pragma once

#include <utility>

#include "input/TouchArea.h"

namespace Kas {

/// Counts a short press once, when it ends, and a long one in each of the core's frames.
class PressRepeat {
 public:
  bool Take(const TouchArea& area) {
    constexpr double shortPress = 0.2;
    bool wasPushed = std::exchange(isPushed_, area.Pushed);
    return wasPushed && (!isPushed_ || area.GetPushDuration() > shortPress);
  }
  void Forget() { isPushed_ = false; }

 private:
  bool isPushed_ = false;
};

}  // namespace Kas
