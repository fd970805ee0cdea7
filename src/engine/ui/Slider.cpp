#include "engine/ui/Slider.h"

#include <algorithm>
#include <cmath>

namespace Kas {

REGISTER(Slider);

float Slider::Round(float value) const { return std::clamp(IsWhole ? std::round(value) : value, Min, Max); }

float Slider::GetPart() const { return Max > Min ? std::clamp((Value - Min) / (Max - Min), 0.f, 1.f) : 0; }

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

/// Fill and handle stand in the room that their parents give them.
void Slider::Show() {
  shown_ = Value;
  auto tie = [&](Rect& rect, float from, float to) {
    (IsVertical ? rect.AnchorMin.Y : rect.AnchorMin.X) = from;
    (IsVertical ? rect.AnchorMax.Y : rect.AnchorMax.X) = to;
  };
  if (Fill) tie(*Fill, 0, GetPart());
  if (Handle) tie(*Handle, GetPart(), GetPart());
}

void Slider::LateUpdate() {
  if (Value != shown_) Show();
}

void Slider::Follow(const PointerEvent& event) {
  if (event.Button != PointerButton::Left || !IsInteractable()) return;
  auto parent = Handle ? Handle->GetParentRect() : None;
  auto& track = parent ? *parent : GetRect();
  auto point = event.GetLocalPosition(track);
  auto room = track.GetRectangle();
  float part = IsVertical ? (point.Y - room.Y) / room.Height : (point.X - room.X) / room.Width;
  Set(Min + std::clamp(part, 0.f, 1.f) * (Max - Min));
}

void Slider::OnPointerDown(PointerEvent& event) {
  Selectable::OnPointerDown(event);
  event.FollowsAtOnce = true;
  Follow(event);
}
void Slider::OnBeginDrag(PointerEvent& event) { Follow(event); }
void Slider::OnDrag(PointerEvent& event) { Follow(event); }

/// Whoever pushes on at an end leaves it for what lies beyond; a direction that is still held stays there.
void Slider::OnMove(MoveEvent& event) {
  bool isForward = event.Way == (IsVertical ? MoveWay::Up : MoveWay::Right);
  bool isBack = event.Way == (IsVertical ? MoveWay::Down : MoveWay::Left);
  bool isAtEnd = isForward ? Value >= Max : Value <= Min;
  if ((!isForward && !isBack) || (isAtEnd && event.IsNew)) return Selectable::OnMove(event);
  event.IsUsed = true;
  float step = KeyStep > 0 ? KeyStep : IsWhole ? 1 : (Max - Min) / 10;
  if (IsInteractable()) Set(Value + (isForward ? step : -step));
}

}  // namespace Kas
