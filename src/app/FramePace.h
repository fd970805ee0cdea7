#pragma once

#include <chrono>

namespace Kas {

/// Holds the program at sixty frames a second, whatever the display does.
class FramePace {
 public:
  static constexpr double Frame = 1.0 / 60;

  /// Waits until the next frame is due. Returns the seconds since the last frame.
  double Wait();
  /// The deadline for showing the current frame, so that the next frame begins on time.
  std::chrono::steady_clock::time_point GetDue() const { return due_ - std::chrono::milliseconds(4); }

 private:
  using Clock = std::chrono::steady_clock;
  Clock::time_point due_ = Clock::now(), last_ = Clock::now();
};

}  // namespace Kas
