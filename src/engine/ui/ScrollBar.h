#pragma once

#include "engine/ui/ScrollView.h"
#include "engine/ui/Selectable.h"

namespace Kas {

/// Shows and changes the position of a scroll view. Keys and pad can move it as well, if they can select it. The thumb
/// moves within its parent's rectangle.
class ScrollBar : public Selectable, public IBeginDrag, public IDrag {
 public:
  FIELD(Ref<ScrollView>, View);
  FIELD(Ref<Rect>, Thumb);
  FIELD(Ref<Kas::Object>, Line, None);  // is hidden together with the thumb if there is nothing to scroll
  FIELD(float, MinLength, 60);

  void OnPointerDown(PointerEvent& event) override;
  void OnBeginDrag(PointerEvent&) override {}
  void OnDrag(PointerEvent& event) override;
  void OnMove(MoveEvent& event) override;
  void LateUpdate() override;

 private:
  float GetRoom() const;  // returns how far the thumb can move
  float grip_ = 0;        // where the pointer holds the thumb, measured from its middle
};

}  // namespace Kas
