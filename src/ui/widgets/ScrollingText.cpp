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
  static constexpr Vector2 ways[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}};
  auto way = ways[size_t(Direction)], size = GetRect().GetFullSize();
  if (way.X != 0) GetRect().Position.X = way.X * size.X * Progress;
  else GetRect().Position.Y = way.Y * size.Y * Progress;
}

}  // namespace Kas
