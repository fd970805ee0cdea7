#include "input/TouchArea.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/AppUtil.h"
#include "core/CoreFrame.h"
#include "core/ScreenToLocal.h"
#include "engine/platform/Input.h"
#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(TouchArea);
REGISTER(TouchAreaSingle);

static float GetLength(Vector2 vector) { return std::hypot(vector.X, vector.Y); }

static Vector2 GetCursorIn(const Rect& rect) {
  auto& input = Input::Now();
  return AppUtil::ScreenToLocalPosition(rect, input.Touches.empty() ? input.MousePosition : input.Touches[0].Position);
}

/// Screens compare two core frames, so both have to see a press. Without a core, there is nothing to wait for.
static bool HasCoreSeen(int64_t pushFrame) {
  return !CoreFrame::UpdateFrameRequest || CoreFrame::Number >= pushFrame + 2;
}

static bool IsMouseOn(const Component& area) {
  return Input::Now().HasMouse && !EventSystem::IsNavigating() && EventSystem::IsPointedAt(area.GetObject());
}

/// A touch reports its own position. IsNavigating is already true in the frame of the confirming press.
void MouseAim::Follow(const Component& area, bool isPushed) {
  if (isPushed) return Forget();
  if (IsMouseOn(area)) position_ = GetCursorIn(area.GetRect());
  if (!EventSystem::IsNavigating()) return;
  auto position = std::exchange(position_, std::nullopt);
  if (position && CoreFrame::IsPressed(Game::KaCtrl::CtrlMenuEnter))
    CoreFrame::SendClickPosition(position->X, position->Y);
}

// ---- one area

bool TouchArea::IsFlicked() const {
  double duration = GetPushDuration();
  return !Pushed && duration > 0 && duration <= FlickThresholdSecond && GetLength(FlickDelta) >= FlickThresholdLength;
}

Vector2 TouchArea::GetCursorPosition() const { return GetCursorIn(GetRect()); }

Vector2 TouchArea::GetCurrentNativeCursorPosition() const {
  auto position = GetCursorPosition();
  return AppUtil::UiToNativePosition(position.X, position.Y);
}

bool TouchArea::FollowMouse() {
  if (Pushed || !IsMouseOn(*this)) return false;
  CurrentPosition = GetCursorPosition();
  return true;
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
  if (release_) Release();
  if (SingleTap && Pushed) return;
  if (SiblingTouchArea) SiblingTouchArea->OnPointerDown(event);
  ++TouchCount;
  event.SkipsThreshold |= MultiTapEnabled;
  auto position = event.GetLocalPosition(GetRect());
  if (IsFirst(event)) {
    EndPosition = DragDelta = {};
    PressCount += !Pushed;
    Pushed = true;
    pushStartAt_ = Time::Game;
    pushFrame_ = CoreFrame::Number;
    CurrentPosition = PrevPosition = StartPosition = position;
  } else if (IsSecond(event)) {
    pinchBase_ = CurrentPosition - position;
    PinchRate = 1;
  }
}

void TouchArea::OnPointerUp(PointerEvent& event) {
  if (SingleTap && !event.IsCancelled && Input::Now().TouchCount > 0) return;
  if (SiblingTouchArea) SiblingTouchArea->OnPointerUp(event);
  TouchCount = std::max(TouchCount - 1, 0);
  if (!Pushed || (MultiTapEnabled && event.Button != PointerButton::Left)) return;
  release_ = event.GetLocalPosition(GetRect());
  releasedAt_ = Time::Game;
  WasCancelled = event.IsCancelled;
  if (event.IsCancelled || HasCoreSeen(pushFrame_)) Release();
}

void TouchArea::Release() {
  Pushed = false;
  EndPosition = *std::exchange(release_, std::nullopt);
  FlickDelta = EndPosition - StartPosition;
  DragDelta = StartPosition = {};
  pushStartAt_ += Time::Game - releasedAt_;  // the wait for the core isn't part of the press
}

void TouchArea::OnDrag(PointerEvent& event) {
  if (SiblingTouchArea) SiblingTouchArea->Init();  // a drag is neither a tap nor a long press of the sibling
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

/// Some presses get no release: they began elsewhere, or SingleTap ignored it. They end once no finger is left but the
/// stick's.
void TouchArea::Update() {
  if (release_ && HasCoreSeen(pushFrame_)) Release();
  if (Pushed && !release_ && Input::Now().TouchCount <= int(NowJoyStickVisible)) Pushed = WasCancelled = false;
}

void TouchArea::Init() {
  pushedBak_ = Pushed;
  Pushed = false;
  WasCancelled = true;
  release_.reset();
  StartPosition = EndPosition = CurrentPosition = PrevPosition = DragDelta = FlickDelta = pinchBase_ = pinchDelta_ = {};
  PinchRate = 0;
  TouchCount = 0;
  aim_.Forget();
}

// ---- one pointer

Vector2 TouchAreaSingle::GetCursorPosition() const { return GetCursorIn(GetRect()); }

void TouchAreaSingle::OnPointerDown(PointerEvent& event) {
  if (IsPushed() && !isReleased_) return;
  isReleased_ = false;
  pushFrame_ = CoreFrame::Number;
  pointerId_ = event.PointerId;
  EndPosition = {};
  pushStartAt_ = Time::Game;
  CurrentPosition = StartPosition = event.GetLocalPosition(GetRect());
}

void TouchAreaSingle::OnPointerUp(PointerEvent& event) {
  if (event.PointerId != pointerId_) return;
  isReleased_ = true;
  EndPosition = event.GetLocalPosition(GetRect());
  if (event.IsCancelled || HasCoreSeen(pushFrame_)) pointerId_ = noPointer;
}

void TouchAreaSingle::OnDrag(PointerEvent& event) {
  if (event.PointerId == pointerId_) CurrentPosition = event.GetLocalPosition(GetRect());
}

void TouchAreaSingle::Update() {
  if (isReleased_ && HasCoreSeen(pushFrame_)) pointerId_ = noPointer;
}

void TouchAreaSingle::Disabled() {
  StartPosition = EndPosition = CurrentPosition = {};
  pointerId_ = noPointer;
  aim_.Forget();
}

}  // namespace Kas
