#pragma once

#include "engine/ui/ScrollView.h"
#include "engine/ui/Selectable.h"

namespace Kas {

/// Shows where a scroll view stands, and moves it; by keys and pad as well, if they can reach it. The thumb's room is
/// its parent's rectangle.
class ScrollBar : public Selectable, public IBeginDrag, public IDrag {
 public:
  FIELD(Ref<ScrollView>, View);
  FIELD(Ref<Rect>, Thumb);
  FIELD(Ref<Kas::Object>, Line, None);  // goes with the thumb while there is nothing to scroll
  FIELD(float, MinLength, 60);

  void OnPointerDown(PointerEvent& event) override;
  void OnBeginDrag(PointerEvent&) override {}
  void OnDrag(PointerEvent& event) override;
  void OnMove(MoveEvent& event) override;
  void LateUpdate() override;

 private:
  float GetRoom() const;  // that the thumb can move in
  float grip_ = 0;        // from the thumb's middle
};

}  // namespace Kas
