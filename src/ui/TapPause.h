#pragma once

#include "engine/async/Time.h"

namespace Kas {

/// Ignores taps for a moment: while something opens, or after a tap that counted, so that it doesn't count twice.
class TapPause {
 public:
  explicit TapPause(double seconds = 0.5) : seconds_(seconds) {}

  void Begin() { Begin(seconds_); }
  void Begin(double seconds) { end_ = Time::Game + seconds; }
  bool IsOver() const { return HasBeenOverFor(0); }
  bool HasBeenOverFor(double seconds) const { return Time::Game >= end_ + seconds; }

  /// Whether a tap counts now. If so, the next pause begins.
  bool TryTap() {
    if (!IsOver()) return false;
    Begin();
    return true;
  }

 private:
  double seconds_;
  double end_ = 0;
};

}  // namespace Kas
