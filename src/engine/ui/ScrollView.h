#pragma once

#include <optional>

#include "engine/scene/Event.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Events.h"
#include "engine/ui/Rect.h"

namespace Kas {

/// Shows a part of a larger content, clipped to its own rectangle. Drags, flicks and the wheel scroll it.
class ScrollView : public Mask, public IBeginDrag, public IDrag, public IEndDrag, public IScroll {
 public:
  FIELD(Ref<Rect>, Content);
  FIELD(bool, Vertical, true);
  FIELD(bool, Horizontal, false);
  FIELD(float, WheelStep, 96);  // units for each notch of the wheel
  FIELD(Event, Scrolled);

  Ref<Object> EntryControl;  // the control at which the focus starts in the view; none: the nearest one

  /// The scroll position: X from 0 on the left to 1 on the right, Y from 0 at the bottom to 1 at the top.
  Vector2 GetFraction() const;
  void SetFraction(Vector2 fraction);
  /// Returns how far the content's top left corner is above the view's, and to the left of it.
  Vector2 GetOffset() const;
  void SetOffset(Vector2 offset);
  Vector2 GetRange() const;  // the largest offset
  void Stop();
  /// Scrolls as little as is needed to show this object in the content. Waits until this frame's layout has placed it.
  void ScrollTo(const Rect& rect) {
    Stop();
    rectToShow_ = rect;
  }

  void OnPotentialDrag(PointerEvent&) override { Stop(); }
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;
  void OnScroll(PointerEvent& event) override;
  void Disabled() override;
  void LateUpdate() override;

 private:
  Vector2 FindOffset(const Rect& rect) const;
  Vector2 GetOverscroll(Vector2 offset) const;
  static void Glide(float& offset, float& speed, float overscroll, float step);

  Vector2 dragStart_, startOffset_;  // where the drag began, and the offset then
  Vector2 speed_, lastOffset_;
  Ref<const Rect> rectToShow_;           // the object that ScrollTo has to bring into view
  std::optional<Vector2> targetOffset_;  // the offset at which that object is in view
  std::optional<int64_t> draggedBy_;     // the pointer that began the latest drag; others are ignored
};

}  // namespace Kas
