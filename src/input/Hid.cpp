#include "input/Hid.h"

#include <cmath>
#include <optional>

#include "engine/async/Time.h"
#include "engine/platform/Input.h"
#include "engine/scene/Component.h"
#include "engine/ui/InputField.h"

namespace Kas {

REGISTER(Hid);

using Axis = HidInputData::DataAxis;
using Name = PadNameEnum;

static std::optional<HidMappingData> ownMapping;  // the player's; read when it is first needed
static const HidMappingData* mapping = nullptr;   // in use: the player's mapping, the default or none
static HidInputData input;
static int64_t polledAt = -1;

// ---- A pad with a mapping

/// Whether an axis has moved far enough towards the end to which its function was assigned.
static bool IfAxisOn(float value, float hitValue, float sensitivity) {
  float threshold = hitValue * sensitivity;
  return threshold > 0 ? value > threshold : threshold < 0 && value < threshold;
}

static bool IsOn(const HidMappingData::Function& function, float sensitivity) {
  auto& now = Input::Now();
  if (int axis = function.GetAxis(); axis > 0) return IfAxisOn(now.PadAxes[axis - 1], function.Value, sensitivity);
  int button = function.GetButton();
  return button >= 0 && now.PadButtons[size_t(button)];
}

/// Returns an axis' value, and exactly 0 for a released stick, which seldom returns to its exact centre.
static float GetStickAxis(int axis) {
  constexpr float deadZone = 0.2f;
  float value = Input::Now().PadAxes[axis - 1];
  return std::abs(value - mapping->AxisCenterValue[size_t(axis)]) < deadZone ? 0 : value;
}

/// Reads one axis that serves both directions, scaled by its calibration.
static float GetAxisDataPlusMinus(int axis, float minusHitValue, float plusHitValue, float boost) {
  float value = GetStickAxis(axis);
  if (value == 0) return 0;
  auto index = size_t(axis);
  float center = mapping->AxisCenterValue[index];
  float maximum = value > center ? mapping->AxisMaxValue[index] : mapping->AxisMinValue[index];
  float ratio = maximum != 0 ? value / maximum : std::abs(value);
  bool isPlus = (value > center) == (minusHitValue <= plusHitValue);
  return (isPlus ? ratio : -ratio) * boost;
}

/// Reads one direction of a pair in which each has an input of its own.
static float GetDirection(const HidMappingData::Function& function, int direction) {
  if (int axis = function.GetAxis(); axis > 0) {
    bool isInverted = (function.Value > 0) != (direction > 0);
    return isInverted ? -GetStickAxis(axis) : GetStickAxis(axis);
  }
  int button = function.GetButton();
  return button >= 0 && Input::Now().PadButtons[size_t(button)] ? float(direction) : 0;
}

/// If both directions are pushed, down and right win.
static float GetPair(Name minusName, Name plusName, float boost, bool isVertical) {
  auto &minus = (*mapping)[minusName], &plus = (*mapping)[plusName];
  if (int axis = minus.GetAxis(); axis > 0 && minus.Name == plus.Name)
    return GetAxisDataPlusMinus(axis, minus.Value, plus.Value, boost);
  float minusValue = GetDirection(minus, -1), plusValue = GetDirection(plus, 1);
  return minusValue != 0 && (isVertical || plusValue == 0) ? minusValue : plusValue;
}

/// Reads a stick or the D-pad. Its directions' names follow one another from "up" on: up, left, right, down.
static void ReadAxis(Axis& axis, Name up, float boostUpDown, float boostLeftRight) {
  constexpr float sensitivity = 0.5f;
  auto left = Name(int(up) + 1), right = Name(int(up) + 2), down = Name(int(up) + 3);
  axis.AxisY = GetPair(down, up, boostUpDown, true);
  axis.AxisX = GetPair(left, right, boostLeftRight, false);
  auto isOn = [](float value, Name name) { return IfAxisOn(value, std::abs((*mapping)[name].Value), sensitivity); };
  axis.Up = isOn(axis.AxisY, up);
  axis.Down = isOn(-axis.AxisY, down);
  axis.Left = isOn(-axis.AxisX, left);
  axis.Right = isOn(axis.AxisX, right);
}

static void ReadSticks() {
  ReadAxis(input.LeftStick, Name::LeftAxisUp, mapping->BoostLeftAxisUpDown, mapping->BoostLeftAxisLeftRight);
  ReadAxis(input.RightStick, Name::RightAxisUp, mapping->BoostRightAxisUpDown, mapping->BoostRightAxisLeftRight);
  ReadAxis(input.Pad, Name::LeftPadUp, 1, 1);
  input.LeftStick.Button = IsOn((*mapping)[Name::LeftAxisButton], 0.5f);
  input.RightStick.Button = IsOn((*mapping)[Name::RightAxisButton], 0.5f);
}

static void ReadButtons() {
  for (auto name = Name::ButtonRight; name <= Name::ButtonStart; name = Name(int(name) + 1)) {
    bool isShoulder = name >= Name::ButtonL && name <= Name::ButtonZr;
    if (IsOn((*mapping)[name], isShoulder ? 0.8f : 0.5f)) input.Button.Held |= Hid::GetBit(name);
  }
}

// ---- Keys instead of a pad

static float GetKeys(Key minus, Key plus, Key otherMinus = Key::Count, Key otherPlus = Key::Count) {
  auto isHeld = [](Key key) { return key != Key::Count && Hid::IsKeyHeld(key); };
  if (isHeld(plus) || isHeld(otherPlus)) return 1;
  return isHeld(minus) || isHeld(otherMinus) ? -1 : 0;
}

/// Reads the keys that replace the left stick and the D-pad. While the space bar is held, they replace the right stick.
static void ReadKeys() {
  input.LeftStick.Button = false;
  input.RightStick.Button = Hid::IsKeyHeld(Key::W);
  if (Hid::IsKeyHeld(Key::Space)) {
    input.RightStick.SetAxes(GetKeys(Key::Left, Key::Right, Key::J, Key::L),
                             GetKeys(Key::Down, Key::Up, Key::K, Key::I));
    return;
  }
  input.LeftStick.SetAxes(GetKeys(Key::J, Key::L), GetKeys(Key::K, Key::I));
  input.Pad.SetAxes(GetKeys(Key::Left, Key::Right), GetKeys(Key::Down, Key::Up));
}

// ---- Queries

/// Returns the player's own mapping. Without one, returns the default mapping while a pad is connected, otherwise none:
/// then keys replace the pad.
static const HidMappingData* FindMapping() {
  if (!ownMapping) ownMapping = HidMappingData::Read();
  if (ownMapping->Version != 0) return &*ownMapping;
  static const auto defaultMapping = HidMappingData::ReadDefault();
  return Input::Now().HasPad && defaultMapping.Version != 0 ? &defaultMapping : nullptr;
}

/// Whether the keys override the pad's sticks in this frame.
static bool DoKeysOverrideSticks() {
  if (input.LeftStick.IsAxis() || input.RightStick.IsAxis() || input.Pad.IsAxis()) return true;
  return Hid::UseKeyboard && (Input::Now().KeysHeld.any() || Input::Now().MouseHeld.any());
}

HidInputData& Hid::Poll() {
  if (polledAt == Time::Frame) return input;
  polledAt = Time::Frame;
  mapping = FindMapping();
  input.NextFrame();
  if (mapping) ReadButtons();
  ReadKeys();
  if (mapping && !DoKeysOverrideSticks()) ReadSticks();
  if (AddPresses) AddPresses(input);
  input.Arrow.UpdateAxisData(input.LeftStick, input.Pad);
  input.RawArrow.UpdateAxisData(input.LeftStick, input.Pad);
  return input;
}

void Hid::ReloadSetting() {
  ownMapping.reset();
  polledAt = -1;
}

bool Hid::IsKeyHeld(Key key) { return Input::Now().IsHeld(key) && !InputField::IsPlayerTyping(); }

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

}  // namespace Kas
