#include "input/ArrowUpdators.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "engine/async/Time.h"

namespace Kas {

bool IArrowUpdator::IsNewFrame() { return std::exchange(lastUpdated_, Time::Game) != Time::Game; }

void ArrowPadUpdator::Update(Vector2 axis) {
  if (!IsNewFrame()) return;
  std::rotate(history_.begin(), history_.end() - 1, history_.end());
  RawPos = axis;
  QuickPos = history_[0] = {std::nearbyint(axis.X), std::nearbyint(axis.Y)};
  bool isStraight = (QuickPos.X == 0) != (QuickPos.Y == 0);
  constexpr int steadyFrames = 4;
  if (!isStraight || std::count(history_.begin(), history_.begin() + steadyFrames, QuickPos) == steadyFrames)
    Pos = QuickPos;
}

void ArrowStickUpdator::Update(Vector2 axis) {
  if (!IsNewFrame()) return;
  constexpr float threshold = 0.6f;
  constexpr Vector2 directions[] = {{1, 0}, {1, 1}, {0, 1}, {-1, 1}, {-1, 0}, {-1, -1}, {0, -1}, {1, -1}};
  RawPos = axis;
  Pos = {};
  if (std::hypot(axis.X, axis.Y) > threshold) {
    float eighths = std::atan2(axis.Y, axis.X) / (std::numbers::pi_v<float> / 4);
    Pos = directions[size_t(int(std::ceil(eighths - 0.5f)) + 8) % 8];
  }
  QuickPos = Pos;
}

}  // namespace Kas
