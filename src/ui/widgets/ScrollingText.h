#pragma once

#include "engine/scene/Component.h"

namespace Kas {

/// Moves its rectangle in one direction, again and again. Speed, ResetMargin and Progress are in fractions of its size.
/// Kept for other content; nothing here uses it.
class ScrollingText : public Component {
 public:
  enum class ScrollDirection { Right, Left, Up, Down };
  FIELD(ScrollDirection, Direction, ScrollDirection::Right);
  FIELD(float, Speed, 0.01f);  // per frame
  FIELD(float, ResetMargin, 0);
  float Progress = 0;

  void Enabled() override;
  void Update() override;
};

}  // namespace Kas
