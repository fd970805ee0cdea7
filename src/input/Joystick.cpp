#include "input/Joystick.h"

#include <cmath>
#include <numbers>

namespace Kas {

REGISTER(Joystick);
REGISTER(FixedJoystick);
REGISTER(FloatingJoystick);

void Joystick::OnPointerDown(PointerEvent& event) {
  event.SkipsThreshold = true;
  Push(event.GetWorldPosition());
}

void Joystick::Push(Vector2 finger) {
  isDragged_ = true;
  auto radius = Background->GetFullSize() * 0.5f;
  auto offset = finger - Background->GetWorldCenter();
  input_ = Vector2{offset.X / std::max(radius.X, 1.f), offset.Y / std::max(radius.Y, 1.f)} * GetSensitivity();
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

/// Returns the angle between a direction and straight up, from 0 to 180 degrees.
static float GetAngle(Vector2 direction) {
  return std::atan2(std::abs(direction.X), direction.Y) * 180 / std::numbers::pi_v<float>;
}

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

// ---- the floating stick

void FloatingJoystick::Start() {
  Background->GetObject().SetActive(false);
  Frame->GetObject().SetActive(false);
}

void FloatingJoystick::OnPointerDown(PointerEvent& event) {
  event.SkipsThreshold = true;
  isWaiting_ = true;
  pressedAt_ = event.GetWorldPosition();
  pressTime_ = Time::Game;
}

/// Drags count only once the stick is shown, since they are measured from its middle.
void FloatingJoystick::OnDrag(PointerEvent& event) {
  if (IsVisible()) Joystick::OnDrag(event);
}

void FloatingJoystick::Update() {
  constexpr double delay = 0.125;
  if (isWaiting_ && Time::Game >= pressTime_ + delay) {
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
