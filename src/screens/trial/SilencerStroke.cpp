#include "screens/trial/SilencerStroke.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/AppUtil.h"
#include "engine/async/Tween.h"

namespace Kas {

REGISTER(SilencerStroke);

std::vector<Game::KasVector2> SilencerStroke::Draw(Vector2 start, Vector2 end) {
  Show(start, end);
  std::vector<Vector2> points{start};
  float length = std::hypot(end.X - start.X, end.Y - start.Y), steps = length / 8;
  for (int i = 1; float(i - 1) < steps; ++i)
    points.push_back(start + (end - start) * std::min(float(i) / (steps + 1), 1.f));
  points.push_back(end);

  std::vector<Game::KasVector2> trajectory;
  for (auto point = points.begin(); point != points.end(); ++point) {
    if (std::find(points.begin(), point, *point) != point) continue;
    auto native = AppUtil::UiToNativePosition(point->X, point->Y);
    trajectory.push_back({.X = native.X, .Y = native.Y});
  }
  return trajectory;
}

/// The picture is 1024 long, and points to the right.
void SilencerStroke::Show(Vector2 start, Vector2 end) {
  auto& pool = *GetObject().Get<PoolBehaviour>();
  auto stroke = Ref(pool.Create());
  auto offset = start - end;
  auto& rect = *stroke->Get<Rect>();
  rect.Position = (start + end) * 0.5f;
  rect.Rotation = std::atan2(offset.Y, offset.X) * 180 / std::numbers::pi_v<float>;
  rect.Scale = {std::hypot(offset.X, offset.Y) / 1024, 0.4f};
  CallLater(*this, Seconds, [this, stroke] {
    if (stroke) GetObject().Get<PoolBehaviour>()->Release(*stroke);
  });
}

}  // namespace Kas
