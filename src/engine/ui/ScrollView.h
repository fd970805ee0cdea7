#pragma once

#include <optional>

#include "engine/scene/Event.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Events.h"
#include "engine/ui/Rect.h"

namespace Kas {

/// Shows a part of a larger content, which is dragged, thrown and wheeled. Its own rectangle cuts the content off.
class ScrollView : public Mask, public IBeginDrag, public IDrag, public IEndDrag, public IScroll {
 public:
  FIELD(Ref<Rect>, Content);
  FIELD(bool, Vertical, true);
  FIELD(bool, Horizontal, false);
  FIELD(float, WheelStep, 96);  // units for each notch of the wheel
  FIELD(Event, Scrolled);

  Ref<Object> Entrance;  // where keys and pad come in from outside; none: at the nearest control

  /// Where the content stands: 0 at its end, 1 at its beginning, as on paper from bottom to top and left to right.
  Vector2 GetPart() const;
  void SetPart(Vector2 part);
  /// How far the content has been moved up and to the left from where it begins.
  Vector2 GetOffset() const;
  void SetOffset(Vector2 offset);
  Vector2 GetRange() const;  // the largest offset
  void Stop();
  /// Moves as little as is needed to show this object, which stands somewhere in the content, or will once this frame's
  /// layout has placed it.
  void Show(const Rect& rect) {
    Stop();
    wanted_ = rect;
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
  static void Glide(float& offset, float& speed, float over, float step);

  Vector2 grip_, start_;  // where the drag began, and the offset then
  Vector2 speed_, last_;
  Ref<const Rect> wanted_;            // by Show
  std::optional<Vector2> goal_;       // where it's seen
  std::optional<int64_t> draggedBy_;  // the latest finger; others don't count
};

}  // namespace Kas
