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

/// Screens compare two frames. Without a core nobody waits.
static bool HasCoreSeen(int64_t pushedIn) {
  return !CoreFrame::UpdateFrameRequest || CoreFrame::Number >= pushedIn + 2;
}

static bool IsMouseOn(const Component& area) {
  return Input::Now().HasMouse && !EventSystem::IsNavigating() && EventSystem::IsPointedAt(area.GetObject());
}

/// The press itself already counts as keys that steer. A touch has told its place.
void MouseAim::Follow(const Component& area, bool isPushed) {
  if (isPushed) return Forget();
  if (IsMouseOn(area)) place_ = GetCursorIn(area.GetRect());
  if (!EventSystem::IsNavigating()) return;
  auto place = std::exchange(place_, std::nullopt);
  if (place && CoreFrame::IsPressed(Game::KaCtrl::CtrlMenuEnter)) CoreFrame::SendClickPosition(place->X, place->Y);
}

// ---- one area

bool TouchArea::IsFlicked() const {
  double age = GetPushDuration();
  return !Pushed && age > 0 && age <= FlickThresholdSecond && GetLength(FlickDelta) >= FlickThresholdLength;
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
  event.FollowsAtOnce |= MultiTapEnabled;
  auto position = event.GetLocalPosition(GetRect());
  if (IsFirst(event)) {
    EndPosition = DragDelta = {};
    PressCount += !Pushed;
    Pushed = true;
    pushStartAt_ = Time::Game;
    pushedIn_ = CoreFrame::Number;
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
  WasDropped = event.IsCancelled;
  if (event.IsCancelled || HasCoreSeen(pushedIn_)) Release();
}

void TouchArea::Release() {
  Pushed = false;
  EndPosition = *std::exchange(release_, std::nullopt);
  FlickDelta = EndPosition - StartPosition;
  DragDelta = StartPosition = {};
  pushStartAt_ += Time::Game - releasedAt_;  // the time that the core took isn't the player's
}

void TouchArea::OnDrag(PointerEvent& event) {
  if (SiblingTouchArea) SiblingTouchArea->Init();  // a drag is neither a tap nor a rest there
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

/// What began elsewhere, or ended while SingleTap waited for another finger, ends with the last finger that isn't the
/// stick's.
void TouchArea::Update() {
  if (release_ && HasCoreSeen(pushedIn_)) Release();
  if (Pushed && !release_ && Input::Now().TouchCount <= int(NowJoyStickVisible)) Pushed = WasDropped = false;
}

void TouchArea::Init() {
  pushedBak_ = Pushed;
  Pushed = false;
  WasDropped = true;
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
  pushedIn_ = CoreFrame::Number;
  pointerId_ = event.PointerId;
  EndPosition = {};
  pushStartAt_ = Time::Game;
  CurrentPosition = StartPosition = event.GetLocalPosition(GetRect());
}

void TouchAreaSingle::OnPointerUp(PointerEvent& event) {
  if (event.PointerId != pointerId_) return;
  isReleased_ = true;
  EndPosition = event.GetLocalPosition(GetRect());
  if (event.IsCancelled || HasCoreSeen(pushedIn_)) pointerId_ = noPointer;
}

void TouchAreaSingle::OnDrag(PointerEvent& event) {
  if (event.PointerId == pointerId_) CurrentPosition = event.GetLocalPosition(GetRect());
}

void TouchAreaSingle::Update() {
  if (isReleased_ && HasCoreSeen(pushedIn_)) pointerId_ = noPointer;
}

void TouchAreaSingle::Disabled() {
  StartPosition = EndPosition = CurrentPosition = {};
  pointerId_ = noPointer;
  aim_.Forget();
}

}  // namespace Kas
