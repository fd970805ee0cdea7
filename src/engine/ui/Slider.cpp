#include "engine/ui/Slider.h"

#include <algorithm>
#include <cmath>

namespace Kas {

REGISTER(Slider);

float Slider::Round(float value) const { return std::clamp(IsWhole ? std::round(value) : value, Min, Max); }

float Slider::GetFraction() const { return Max > Min ? std::clamp((Value - Min) / (Max - Min), 0.f, 1.f) : 0; }

void Slider::Set(float value) {
  float before = Value;
  SetQuietly(value);
  if (Value != before) Changed.Fire(*this);
}

void Slider::SetQuietly(float value) {
  Value = Round(value);
  Show();
}

void Slider::Enabled() {
  Selectable::Enabled();
  Show();
}

/// Places fill and handle by their anchors, within their parents.
void Slider::Show() {
  shown_ = Value;
  auto setAnchors = [&](Rect& rect, float from, float to) {
    (IsVertical ? rect.AnchorMin.Y : rect.AnchorMin.X) = from;
    (IsVertical ? rect.AnchorMax.Y : rect.AnchorMax.X) = to;
  };
  if (Fill) setAnchors(*Fill, 0, GetFraction());
  if (Handle) setAnchors(*Handle, GetFraction(), GetFraction());
}

void Slider::LateUpdate() {
  if (Value != shown_) Show();
}

void Slider::MoveToPointer(const PointerEvent& event) {
  if (event.Button != PointerButton::Left || !IsInteractable()) return;
  auto parent = Handle ? Handle->GetParentRect() : None;
  auto& track = parent ? *parent : GetRect();
  auto point = event.GetLocalPosition(track);
  auto area = track.GetRectangle();
  float fraction = IsVertical ? (point.Y - area.Y) / area.Height : (point.X - area.X) / area.Width;
  Set(Min + std::clamp(fraction, 0.f, 1.f) * (Max - Min));
}

void Slider::OnPointerDown(PointerEvent& event) {
  Selectable::OnPointerDown(event);
  event.SkipsThreshold = true;
  MoveToPointer(event);
}
void Slider::OnBeginDrag(PointerEvent& event) { MoveToPointer(event); }
void Slider::OnDrag(PointerEvent& event) { MoveToPointer(event); }

/// At an end of the slider, a new press in that direction selects the next control. A key that is held down doesn't.
void Slider::OnMove(MoveEvent& event) {
  bool isForward = event.Direction == (IsVertical ? MoveDirection::Up : MoveDirection::Right);
  bool isBack = event.Direction == (IsVertical ? MoveDirection::Down : MoveDirection::Left);
  bool isAtEnd = isForward ? Value >= Max : Value <= Min;
  if ((!isForward && !isBack) || (isAtEnd && event.IsNew)) return Selectable::OnMove(event);
  event.IsUsed = true;
  float step = KeyStep > 0 ? KeyStep : IsWhole ? 1 : (Max - Min) / 10;
  if (IsInteractable()) Set(Value + (isForward ? step : -step));
}

}  // namespace Kas
