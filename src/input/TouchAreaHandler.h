#pragma once

#include "core/CoreFrame.h"
#include "input/TouchArea.h"

namespace Kas {

/// Finds out whether a press on an area was a tap, a long tap or a drag.
class TouchAreaHandler : public Component {
 public:
  static constexpr int UpdateOrder = -10;

  FIELD(Ref<Kas::TouchArea>, TouchArea, None);  // if none, this object's own
  FIELD(float, LongTapDulation, 0.2f);

  CoreEdge IsPushed, IsTaped;  // a press has just begun; a tap has just ended
  Vector2 PrevPosition;        // where the finger was before its last move; 0 while nothing is pressed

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
