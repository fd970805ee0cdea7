#pragma once

#include "core/CoreFrame.h"
#include "input/TouchArea.h"

namespace Kas {

/// Tells what a press on an area was: a tap, a long tap or a drag.
class TouchAreaHandler : public Component {
 public:
  static constexpr int UpdateOrder = -10;

  FIELD(Ref<Kas::TouchArea>, TouchArea, None);  // none: the one on this object
  FIELD(float, LongTapDulation, 0.2f);

  CoreEdge IsPushed, IsTaped;
  Vector2 PrevPosition;

  bool IsPushing() const { return TouchArea->Pushed; }
  bool IsLongTapping() const { return TouchArea->Pushed && TouchArea->GetPushDuration() > LongTapDulation; }
  bool IsDraged() const;

  void Created() override;
  void Update() override;

 private:
  bool pushing_ = false;  // in the last frame
  int pressCount_ = 0;
  bool isDragging_ = false, hasLongTapped_ = false;
};

}  // namespace Kas
