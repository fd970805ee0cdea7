#include "input/TouchArea.h"

#include <algorithm>
#include <cmath>

#include "core/AppUtil.h"
#include "core/ScreenToLocal.h"
#include "engine/platform/Input.h"

namespace Kas {

REGISTER(TouchArea);
REGISTER(TouchAreaSingle);

static float GetLength(Vector2 vector) { return std::hypot(vector.X, vector.Y); }

static Vector2 GetCursorIn(const Rect& rect) {
  auto& input = Input::Now();
  return AppUtil::ScreenToLocalPosition(rect, input.Touches.empty() ? input.MousePosition : input.Touches[0].Position);
}

// ---- one area

bool TouchArea::IsFlicked() const {
  double age = GetPushDuration();
  return !Pushed && age > 0 && age <= FlickThresholdSecond && GetLength(FlickDelta) >= FlickThresholdLength;
}

Vector2 TouchArea::GetCursorPosition() const { return GetCursorIn(GetRect()); }

Vector2 TouchArea::GetCurrentNativeCursorPositon() const {
  auto position = GetCursorPosition();
  return AppUtil::UiToNativePosition(position.X, position.Y);
}

void TouchArea::InheritPush(double duration) {
  if (duration == 0 || Pushed) return;
  Pushed = true;
  pushStartAt_ = Time::Game - duration;
}

bool TouchArea::IsFirst(const PointerEvent& event) const {
  return !MultiTapEnabled || (event.PointerId == 0 && event.Button == PointerButton::Left);
}
bool TouchArea::IsSecond(const PointerEvent& event) const {
  return MultiTapEnabled && (event.PointerId == 1 || event.Button == PointerButton::Right);
}

void TouchArea::OnPointerDown(PointerEvent& event) {
  if (SingleTap && Pushed) return;
  if (SiblingTouchArea) SiblingTouchArea->OnPointerDown(event);
  ++TouchCount;
  auto position = event.GetLocalPosition(GetRect());
  if (IsFirst(event)) {
    EndPosition = DragDelta = {};
    Pushed = true;
    pushStartAt_ = Time::Game;
    CurrentPosition = PrevPosition = StartPosition = position;
  } else if (IsSecond(event)) pinchBase_ = CurrentPosition - position;
}

void TouchArea::OnPointerUp(PointerEvent& event) {
  if (SingleTap && Input::Now().TouchCount > 0) return;
  if (SiblingTouchArea) SiblingTouchArea->OnPointerUp(event);
  TouchCount = std::max(TouchCount - 1, 0);
  if (MultiTapEnabled && event.Button != PointerButton::Left) return;
  Pushed = false;
  EndPosition = event.GetLocalPosition(GetRect());
  FlickDelta = EndPosition - StartPosition;
  DragDelta = StartPosition = {};
}

void TouchArea::OnDrag(PointerEvent& event) {
  auto position = event.GetLocalPosition(GetRect());
  if (IsFirst(event)) {
    PrevPosition = CurrentPosition;
    CurrentPosition = position;
    DragDelta = CurrentPosition - StartPosition;
  } else if (IsSecond(event)) {
    pinchDelta_ = CurrentPosition - position;
    if (float base = GetLength(pinchBase_); base > 0) PinchRate = GetLength(pinchDelta_) / base;
  }
}

void TouchArea::Update() {
  int count = Input::Now().TouchCount;
  if (count == 0) TouchCount = 0;
  if (count == 0 || (count == 1 && NowJoyStickVisible)) Pushed = false;
}

void TouchArea::Init() {
  pushedBak_ = Pushed;
  Pushed = false;
  StartPosition = EndPosition = CurrentPosition = PrevPosition = DragDelta = FlickDelta = pinchBase_ = pinchDelta_ = {};
  PinchRate = 0;
  TouchCount = 0;
}

// ---- one pointer

Vector2 TouchAreaSingle::GetCursorPosition() const { return GetCursorIn(GetRect()); }

void TouchAreaSingle::OnPointerDown(PointerEvent& event) {
  if (IsPushed()) return;
  pointerId_ = event.PointerId;
  EndPosition = {};
  pushStartAt_ = Time::Game;
  CurrentPosition = StartPosition = event.GetLocalPosition(GetRect());
}

void TouchAreaSingle::OnPointerUp(PointerEvent& event) {
  if (event.PointerId != pointerId_) return;
  pointerId_ = noPointer;
  EndPosition = event.GetLocalPosition(GetRect());
}

void TouchAreaSingle::OnDrag(PointerEvent& event) {
  if (event.PointerId == pointerId_) CurrentPosition = event.GetLocalPosition(GetRect());
}

void TouchAreaSingle::Update() {
  if (Input::Now().TouchCount == 0 && !Input::Now().MouseHeld[0]) pointerId_ = noPointer;
}

void TouchAreaSingle::Disabled() {
  StartPosition = EndPosition = CurrentPosition = {};
  pointerId_ = noPointer;
}

}  // namespace Kas
