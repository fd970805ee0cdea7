#pragma once

#include "engine/scene/Component.h"

namespace Kas {

/// Moves its rectangle on and on in one direction, by parts of its own size. For other content: nothing here
/// uses it.
class ScrollingText : public Component {
 public:
  enum class ScrollDirection { Right, Left, Up, Down };
  FIELD(ScrollDirection, Direction, ScrollDirection::Right);
  FIELD(float, Speed, 0.01f);  // a frame
  FIELD(float, ResetMargin, 0);
  float Progress = 0;

  void Enabled() override;
  void Update() override;
};

}  // namespace Kas
