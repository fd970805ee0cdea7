#include "input/Joystick.h"

#include <cmath>
#include <numbers>

namespace Kas {

REGISTER(Joystick);
REGISTER(FixedJoystick);
REGISTER(FloatingJoystick);

void Joystick::OnPointerDown(PointerEvent& event) {
  event.FollowsAtOnce = true;
  Push(event.GetWorldPosition());
}

void Joystick::Push(Vector2 finger) {
  isDragged_ = true;
  auto radius = Background->GetFullSize() * 0.5f;
  auto way = finger - Background->GetWorldCenter();
  input_ = Vector2{way.X / std::max(radius.X, 1.f), way.Y / std::max(radius.Y, 1.f)} * GetSensitivity();
  if (AxisOptions == Kas::AxisOptions::Horizontal) input_.Y = 0;
  if (AxisOptions == Kas::AxisOptions::Vertical) input_.X = 0;
  float length = std::hypot(input_.X, input_.Y);
  if (length <= std::abs(DeadZone)) input_ = {};
  else if (length > 1) input_ = input_ * (1 / length);
  Handle->Position = Vector2{input_.X * radius.X, input_.Y * radius.Y} * std::abs(HandleRange);
}

void Joystick::Reset() {
  isDragged_ = false;
  input_ = {};
  Handle->Position = {};
}

static float GetSign(float value) { return value > 0 ? 1.f : value < 0 ? -1.f : 0.f; }

/// From straight up, 0 to 180 degrees to either side.
static float GetAngle(Vector2 way) { return std::atan2(std::abs(way.X), way.Y) * 180 / std::numbers::pi_v<float>; }

float Joystick::GetHorizontal() const {
  if (!SnapX) return input_.X;
  float angle = GetAngle(input_);
  bool isUpright = AxisOptions == Kas::AxisOptions::Both && (angle < 22.5f || angle > 157.5f);
  return isUpright ? 0 : GetSign(input_.X);
}

float Joystick::GetVertical() const {
  if (!SnapY) return input_.Y;
  float angle = GetAngle(input_);
  bool isLevel = AxisOptions == Kas::AxisOptions::Both && angle > 67.5f && angle < 112.5f;
  return isLevel ? 0 : GetSign(input_.Y);
}

// ---- where a finger rests

void FloatingJoystick::Start() {
  Background->GetObject().SetActive(false);
  Frame->GetObject().SetActive(false);
}

void FloatingJoystick::OnPointerDown(PointerEvent& event) {
  event.FollowsAtOnce = true;
  isWaiting_ = true;
  pressedAt_ = event.GetWorldPosition();
  pressTime_ = Time::Game;
}

/// Until the stick is there, no way from its middle means anything.
void FloatingJoystick::OnDrag(PointerEvent& event) {
  if (IsVisible()) Joystick::OnDrag(event);
}

void FloatingJoystick::Update() {
  constexpr double rest = 0.125;
  if (isWaiting_ && Time::Game >= pressTime_ + rest) {
    isWaiting_ = false;
    Frame->GetObject().SetActive(true);
    Frame->SetWorldPosition(pressedAt_);
    Background->SetWorldPosition(pressedAt_);
    Push(pressedAt_);
  }
  auto radius = Frame->GetFullSize() * 0.5f;
  Stick->Position = Vector2{GetInput().X * radius.X, GetInput().Y * radius.Y} * std::abs(HandleRange);
}

void FloatingJoystick::Hide() {
  isWaiting_ = false;
  Frame->GetObject().SetActive(false);
  Reset();
}

}  // namespace Kas
