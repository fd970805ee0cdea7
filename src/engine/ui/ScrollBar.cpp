#include "engine/ui/ScrollBar.h"

#include <algorithm>
#include <cmath>

namespace Kas {

REGISTER(ScrollBar);

float ScrollBar::GetRoom() const { return Thumb->GetParentRect()->GetFullSize().Y - Thumb->GetFullSize().Y; }

/// The vertical centre of the thumb's parent, in the parent's own space.
static float GetMiddle(const Rect& thumb) {
  auto track = thumb.GetParentRect()->GetRectangle();
  return track.Y + track.Height / 2;
}

void ScrollBar::LateUpdate() {
  auto range = View->GetRange().Y;
  Thumb->GetObject().SetActive(range > 0.5f);
  if (Line) Line->SetActive(range > 0.5f);
  if (range <= 0.5f) return;
  float length = Thumb->GetParentRect()->GetFullSize().Y, view = View->GetRect().GetFullSize().Y;
  Thumb->SetFullHeight(std::max(MinLength, length * view / (view + range)));
  Thumb->SetLocalPosition(
      {Thumb->GetLocalPosition().X, GetMiddle(*Thumb) + (View->GetFraction().Y - 0.5f) * GetRoom()});
}

void ScrollBar::OnPointerDown(PointerEvent& event) {
  Selectable::OnPointerDown(event);
  event.SkipsThreshold = true;
  if (event.Button != PointerButton::Left) return;
  auto point = event.GetLocalPosition(*Thumb);
  bool isOnThumb = std::abs(point.Y) <= Thumb->GetFullSize().Y / 2;
  grip_ = isOnThumb ? point.Y : 0;
  if (!isOnThumb) OnDrag(event);
}

void ScrollBar::OnDrag(PointerEvent& event) {
  if (event.Button != PointerButton::Left) return;
  float room = GetRoom(), y = event.GetLocalPosition(*Thumb->GetParentRect()).Y - grip_ - GetMiddle(*Thumb);
  if (room > 0 && IsInteractable()) View->SetFraction({View->GetFraction().X, std::clamp(y / room + 0.5f, 0.f, 1.f)});
}

void ScrollBar::OnMove(MoveEvent& event) {
  if (event.Direction != MoveDirection::Up && event.Direction != MoveDirection::Down) return Selectable::OnMove(event);
  event.IsUsed = true;
  auto offset = View->GetOffset();
  float step = event.Direction == MoveDirection::Down ? View->WheelStep : -View->WheelStep;
  View->SetOffset({offset.X, std::clamp(offset.Y + step, 0.f, View->GetRange().Y)});
}

}  // namespace Kas
