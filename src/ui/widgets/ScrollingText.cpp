#include "ui/widgets/ScrollingText.h"

#include <cmath>

#include "engine/ui/Rect.h"

namespace Kas {

REGISTER(ScrollingText);

void ScrollingText::Enabled() {
  float width = GetRect().GetFullSize().X;
  Progress = width > 0 ? std::abs(GetRect().GetWorldPosition().X) / width : 0;
}

void ScrollingText::Update() {
  Progress += Speed;
  if (Progress > ResetMargin + 1) Progress = 0;
  static constexpr Vector2 directions[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}};
  auto direction = directions[size_t(Direction)], size = GetRect().GetFullSize();
  if (direction.X != 0) GetRect().Position.X = direction.X * size.X * Progress;
  else GetRect().Position.Y = direction.Y * size.Y * Progress;
}

}  // namespace Kas
