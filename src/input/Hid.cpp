#include "input/Hid.h"

#include <cmath>
#include <optional>

#include "core/FrameHooks.h"
#include "engine/async/Time.h"
#include "engine/platform/Input.h"
#include "engine/scene/Component.h"

namespace Kas {

REGISTER(Hid);

using Axis = HidInputData::DataAxis;
using Name = PadNameEnum;

static std::optional<HidMappingData> mapping;
static HidInputData input;
static int64_t polledAt = -1;

// ---- A pad with a mapping

/// Whether a value has come far enough to where its function was assigned.
static bool IfAxisOn(float value, float hitValue, int direction, float sensitivity) {
  float hit = std::abs(hitValue) * float(direction) * sensitivity;
  return hit > 0 ? value > hit : hit < 0 && value < hit;
}

static bool IsOn(const HidMappingData::Function& function, float sensitivity) {
  auto& now = Input::Now();
  if (int axis = function.GetAxis(); axis > 0) return IfAxisOn(now.PadAxes[axis - 1], function.Value, 1, sensitivity);
  int button = function.GetButton();
  return button >= 0 && now.PadButtons[size_t(button)];
}

/// One axis that serves both directions, as it was calibrated.
static float GetAxisDataPlusMinus(int axis, float minusHitValue, float plusHitValue, float boost) {
  float value = Input::Now().PadAxes[axis - 1];
  auto index = size_t(axis);
  float center = mapping->AxisCenterValue[index];
  if (value == 0 || value == center) return 0;
  float most = value > center ? mapping->AxisMaxValue[index] : mapping->AxisMinValue[index];
  float share = std::abs(most != 0 ? value / most : value);
  bool isPlus = (value > center) == (minusHitValue <= plusHitValue);
  return (isPlus ? share : -share) * boost;
}

/// One of two functions that have inputs of their own.
static float GetDirection(const HidMappingData::Function& function, int direction) {
  auto& now = Input::Now();
  if (int axis = function.GetAxis(); axis > 0) {
    bool isTurned = (function.Value > 0) != (direction > 0);
    return isTurned ? -now.PadAxes[axis - 1] : now.PadAxes[axis - 1];
  }
  int button = function.GetButton();
  return button >= 0 && now.PadButtons[size_t(button)] ? float(direction) : 0;
}

static float GetPair(Name minusName, Name plusName, float boost) {
  auto &minus = (*mapping)[minusName], &plus = (*mapping)[plusName];
  if (int axis = minus.GetAxis(); axis > 0 && minus.Name == plus.Name)
    return GetAxisDataPlusMinus(axis, minus.Value, plus.Value, boost);
  float value = GetDirection(minus, -1);
  return value != 0 ? value : GetDirection(plus, 1);
}

/// The four directions' names stand in the order up, left, right, down.
static void ReadAxis(Axis& axis, Name up, float boostUpDown, float boostLeftRight) {
  constexpr float sensitivity = 0.5f;
  auto left = Name(int(up) + 1), right = Name(int(up) + 2), down = Name(int(up) + 3);
  axis.AxisY = GetPair(down, up, boostUpDown);
  axis.AxisX = GetPair(left, right, boostLeftRight);
  axis.Up = IfAxisOn(axis.AxisY, (*mapping)[up].Value, 1, sensitivity);
  axis.Down = IfAxisOn(axis.AxisY, (*mapping)[down].Value, -1, sensitivity);
  axis.Left = IfAxisOn(axis.AxisX, (*mapping)[left].Value, -1, sensitivity);
  axis.Right = IfAxisOn(axis.AxisX, (*mapping)[right].Value, 1, sensitivity);
}

static void ReadPad() {
  ReadAxis(input.LeftStick, Name::LeftAxisUp, mapping->BoostLeftAxisUpDown, mapping->BoostLeftAxisLeftRight);
  ReadAxis(input.RightStick, Name::RightAxisUp, mapping->BoostRightAxisUpDown, mapping->BoostRightAxisLeftRight);
  ReadAxis(input.Pad, Name::LeftPadUp, 1, 1);
  input.LeftStick.Button = IsOn((*mapping)[Name::LeftAxisButton], 0.5f);
  input.RightStick.Button = IsOn((*mapping)[Name::RightAxisButton], 0.5f);
  for (auto name = Name::ButtonRight; name <= Name::ButtonStart; name = Name(int(name) + 1)) {
    bool isShoulder = name >= Name::ButtonL && name <= Name::ButtonZr;
    if (IsOn((*mapping)[name], isShoulder ? 0.8f : 0.5f)) input.Button.Held |= Hid::GetBit(name);
  }
}

// ---- Keys in its place

static float GetKeys(Key minus, Key plus, Key otherMinus = Key::Count, Key otherPlus = Key::Count) {
  auto isHeld = [](Key key) { return key != Key::Count && Input::Now().IsHeld(key); };
  if (isHeld(plus) || isHeld(otherPlus)) return 1;
  return isHeld(minus) || isHeld(otherMinus) ? -1 : 0;
}

/// With the space bar the keys move the right stick.
static void ReadKeys() {
  input.LeftStick.Button = false;
  input.RightStick.Button = Input::Now().IsHeld(Key::W);
  if (Input::Now().IsHeld(Key::Space)) {
    input.RightStick.SetAxes(GetKeys(Key::Left, Key::Right, Key::J, Key::L),
                             GetKeys(Key::Down, Key::Up, Key::K, Key::I));
    return;
  }
  input.LeftStick.SetAxes(GetKeys(Key::J, Key::L), GetKeys(Key::K, Key::I));
  input.Pad.SetAxes(GetKeys(Key::Left, Key::Right), GetKeys(Key::Down, Key::Up));
}

// ---- Questions

HidInputData& Hid::Poll() {
  if (polledAt == Time::Frame) return input;
  polledAt = Time::Frame;
  if (!mapping) mapping = HidMappingData::Read();
  input.NextFrame();
  bool isKeyHeld = Input::Now().KeysHeld.any() || Input::Now().MouseHeld.any();
  if (mapping->Version == 0 || (UseKeyboard && isKeyHeld)) ReadKeys();
  else ReadPad();
  input.Arrow.UpdateAxisData(input.LeftStick, input.Pad);
  input.RawArrow.UpdateAxisData(input.LeftStick, input.Pad);
  return input;
}

void Hid::ReloadSetting() {
  mapping.reset();
  polledAt = -1;
}

uint16_t Hid::GetBit(PadNameEnum button) {
  return button < Name::ButtonRight ? 0 : uint16_t(1 << (int(button) - int(Name::ButtonRight)));
}

bool Hid::Hold(PadNameEnum name) {
  if (name == Name::LeftAxisButton) return LeftStick().Button;
  if (name == Name::RightAxisButton) return RightStick().Button;
  return Poll().Button.Held & GetBit(name);
}

bool Hid::Down(PadNameEnum name) {
  if (!Enabled) return false;
  if (name == Name::LeftAxisButton) return LeftStick().PushedButton();
  if (name == Name::RightAxisButton) return RightStick().PushedButton();
  return Hold(name) && !(input.Button.WereHeld & GetBit(name));
}

void Hid::ClearButtonPushed() { input.Button.WereHeld = Poll().Button.Held; }

static const bool areHooksSet = FrameHooks::IsPadButtonHeld.Set([](int name) {
  return Hid::Hold(PadNameEnum(name));
}) && FrameHooks::HoldLowerPadButton.Set([] { Hid::GetInput().Button.Held |= Hid::GetBit(Name::ButtonDown); });

}  // namespace Kas
