#include "input/Gestures.h"

#include <cmath>
#include <utility>

#include "engine/Log.h"
#include "engine/async/Time.h"
#include "engine/ui/Rect.h"

namespace Kas {

REGISTER(LongTapController);
REGISTER(TouchEventController);
REGISTER(DragableButton);

static void Call(const std::function<void()>& action) {
  if (action) action();
}

// ---- flicks

void FlickInfo::SetTouchPosition(Vector2 position) {
  IsValid = false;
  IsTouching = true;
  TouchPosition = position;
  touchedTime_ = Time::Game;
}

bool FlickInfo::SetReleasePosition(Vector2 position) {
  auto offset = position - TouchPosition;
  double seconds = Time::Game - touchedTime_;
  float length = std::hypot(offset.X, offset.Y);
  Log::Info("{} - {} = {} < {}", Time::Game, touchedTime_, seconds, ValidTime);
  Log::Info("({}, {}) - ({}, {}) = {} < {}", TouchPosition.X, TouchPosition.Y, position.X, position.Y, length,
            ValidLength);
  constexpr double tolerance = 1e-6;
  if (seconds > ValidTime + tolerance || length < ValidLength) {
    Reset();
    return false;
  }
  IsTouching = false;
  ReleasePosition = position;
  Log::Info("flick!!");
  return IsValid = true;
}

void FlickInfo::Reset() {
  TouchPosition = ReleasePosition = {};
  IsValid = IsTouching = false;
}

// ---- short and long

void LongTapController::Setup(std::function<void()> touch, std::function<void()> longTouch, bool repeat) {
  touch_ = std::move(touch);
  longTouch_ = std::move(longTouch);
  repeat_ = repeat;
}

void LongTapController::OnTouchUp() {
  hasTouched_ = true;
  hasLongTouched_ = false;
  touchedTime_ = Time::Game;
}

void LongTapController::Update() {
  constexpr double longTapDurationTime = 0.6;
  if (!hasTouched_ || Time::Game <= touchedTime_ + longTapDurationTime) return;
  if (!std::exchange(hasLongTouched_, true) || repeat_) Call(longTouch_);
}

void LongTapController::OnTouchEnd() {
  if (std::exchange(hasTouched_, false) && !hasLongTouched_) Call(touch_);
}

void TouchEventController::OnPointerDown(PointerEvent&) {
  isPressDown_ = true;
  pressedAt_ = Time::Game;
}

void TouchEventController::Update() {
  if (!isPressDown_ || Time::Game < pressedAt_ + PressTime) return;
  isPressDown_ = false;
  Call(LongTouchAction);
}

void TouchEventController::OnPointerUp(PointerEvent& event) {
  if (std::exchange(isPressDown_, false) && !event.IsCancelled) Call(TouchAction);
}

// ---- drags

void DragableButton::OnPointerDown(PointerEvent& event) {
  if (event.Button != PointerButton::Left) return;
  Pushed = true;
  startPosition_ = event.GetLocalPosition(GetRect());
  DragDelta = {};
}

void DragableButton::OnDrag(PointerEvent& event) { DragDelta = event.GetLocalPosition(GetRect()) - startPosition_; }

}  // namespace Kas
