#include "debug/HidControllerSetting.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <filesystem>

#include "engine/platform/Input.h"
#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(HidControllerSetting);

using Function = HidMappingData::Function;

static PadNameEnum GetFunction(const Object& object) { return FastEnum<PadNameEnum>::Parse(object.Name); }

static float& GetBoost(HidMappingData& data, const std::string& name) {
  if (name == "BoostLeftAxisUpDown") return data.BoostLeftAxisUpDown;
  if (name == "BoostLeftAxisLeftRight") return data.BoostLeftAxisLeftRight;
  if (name == "BoostRightAxisUpDown") return data.BoostRightAxisUpDown;
  return data.BoostRightAxisLeftRight;
}

static void ResetBoosts(HidMappingData& data) {
  data.Version = HidMappingData::NowVersion;
  data.BoostLeftAxisUpDown = data.BoostLeftAxisLeftRight = data.BoostRightAxisUpDown = data.BoostRightAxisLeftRight = 1;
}

void HidControllerSetting::Created() {
  hidMappingData_ = HidMappingData::Read();
  isInitialized_ = hidMappingData_.Version != 0;
  if (!isInitialized_) hidMappingData_ = HidMappingData::ReadDefault();  // what pads do without a file
  if (hidMappingData_.Version != HidMappingData::NowVersion) ResetBoosts(hidMappingData_);
}

/// While the pad is being set up, it doesn't control the page.
void HidControllerSetting::Enabled() { EventSystem::SendsNavigation = false; }
void HidControllerSetting::Disabled() { EventSystem::SendsNavigation = true; }

// ---- What the pad does

void HidControllerSetting::Read() {
  auto& now = Input::Now();
  valuesBefore_ = values_;
  for (size_t i = 0; i < std::size(now.PadAxes); ++i) values_[fmt::format("A{:02}", i + 1)] = now.PadAxes[i];
  for (size_t i = 0; i < now.PadButtons.size(); ++i) values_[fmt::format("B{:02}", i)] = now.PadButtons[i];
}

/// Moving an axis to both its ends is enough to measure it.
void HidControllerSetting::Measure() {
  for (size_t i = 1; i < HidMappingData::AxisValueMax; ++i) {
    float value = Input::Now().PadAxes[i - 1];
    auto &maximum = hidMappingData_.AxisMaxValue[i], &minimum = hidMappingData_.AxisMinValue[i];
    maximum = std::max(maximum, value);
    minimum = std::min(minimum, value);
  }
}

void HidControllerSetting::Detect(const std::string& name, bool hasMoved, float value) {
  if (hasMoved && !checked_[name]) {
    checked_[name] = true;
    selectedData_[name] = value;
  }
  if (!checked_[name]) selectedData_.erase(name);
}

/// Small movements of a stick don't count. If several inputs have moved, the user removes marks until only the wanted
/// one is left.
void HidControllerSetting::Assign() {
  constexpr float deadZone = 0.25f;
  for (auto& [name, value] : values_) {
    bool hasChanged = value != valuesBefore_[name];
    int axis = Function{name, 0}.GetAxis();
    if (axis < 0) {
      Detect(name, hasChanged, 1);
      continue;
    }
    float offset = value - hidMappingData_.AxisCenterValue[size_t(axis)];
    Detect(name, hasChanged && std::abs(offset) > deadZone, offset > 0 ? 1 : -1);
  }
  if (selectedData_.size() != 1) return;
  auto& [name, value] = *selectedData_.begin();
  hidMappingData_.Functions[size_t(selectedPadName_)] = {name, value};
  selectedPadName_ = PadNameEnum::None;
  isDirty_ = true;
}

void HidControllerSetting::Update() {
  Read();
  Measure();
  if (selectedPadName_ != PadNameEnum::None) Assign();
  Show();
}

// ---- What is shown of it

bool HidControllerSetting::IsOn(const Function& function, float sensitivity) const {
  auto found = values_.find(function.Name);
  if (found == values_.end()) return false;
  int axis = function.GetAxis();
  if (axis < 0) return found->second != 0;
  if (function.Value > 0) return found->second > hidMappingData_.AxisMaxValue[size_t(axis)] * sensitivity;
  return function.Value < 0 && found->second < hidMappingData_.AxisMinValue[size_t(axis)] * sensitivity;
}

void HidControllerSetting::Show() {
  constexpr Color red{0.85f, 0.2f, 0.2f, 1}, green{0.2f, 0.65f, 0.3f, 1}, yellow{0.9f, 0.75f, 0.2f, 1};
  for (auto& child : Functions->GetChildren()) {
    auto name = GetFunction(*child);
    auto& function = hidMappingData_[name];
    bool isShoulder = name >= PadNameEnum::ButtonL && name <= PadNameEnum::ButtonZr;
    child->Get<Image>()->Color = name == selectedPadName_                   ? red
                                 : IsOn(function, isShoulder ? 0.8f : 0.5f) ? green
                                 : function.Name.empty()                    ? yellow
                                                                            : White;
    child->GetDescendant("Input").Get<Label>()->Text = function.Name;
  }
  for (auto& child : Inputs->GetChildren()) {
    float value = values_[child->Name];
    int axis = Function{child->Name, 0}.GetAxis();
    bool isMoved = value != (axis < 0 ? 0 : hidMappingData_.AxisCenterValue[size_t(axis)]);
    auto text = child->GetDescendant("Value").Get<Label>();
    text->Text = axis >= 0 ? fmt::format("{:.3f}", value) : value != 0 ? "True" : "False";
    text->Color = isMoved ? green : Color{0, 0, 0, 1};
    child->Get<Toggle>()->SetQuietly(checked_[child->Name]);
  }
  for (auto& child : Boosts->GetChildren()) {
    float boost = GetBoost(hidMappingData_, child->Name);
    child->GetDescendant("Value").Get<Label>()->Text = fmt::format("{:.3f}", boost);
    child->Get<Toggle>()->SetQuietly(boost != 1);
  }
  InitializeButton->Color = isInitialized_ ? White : red;
  SaveButton->Color = isDirty_ ? red : White;
}

// ---- What the player does

void HidControllerSetting::OnClick(Object& function) {
  auto name = GetFunction(function);
  if (selectedPadName_ == name) {
    selectedPadName_ = PadNameEnum::None;
  } else if (selectedPadName_ == PadNameEnum::None) {
    selectedPadName_ = name;
    selectedData_.clear();
    checked_.clear();
  }
}

void HidControllerSetting::OnChecked(Object& input) { checked_[input.Name] = input.Get<Toggle>()->IsOn; }

void HidControllerSetting::OnBoostChecked(Object& boost) {
  constexpr float strongBoost = 3;
  GetBoost(hidMappingData_, boost.Name) = boost.Get<Toggle>()->IsOn ? strongBoost : 1;
}

void HidControllerSetting::OnInitialize() {
  ResetBoosts(hidMappingData_);
  for (size_t i = 1; i < HidMappingData::AxisValueMax; ++i)
    hidMappingData_.AxisCenterValue[i] = Input::Now().PadAxes[i - 1];
  selectedPadName_ = PadNameEnum::None;
  checked_.clear();
  isInitialized_ = true;
}

void HidControllerSetting::OnSave() {
  hidMappingData_.Write();
  isDirty_ = false;
}

void HidControllerSetting::OnDelete() {
  std::filesystem::remove(HidMappingData::GetPath());
  isDirty_ = false;
}

}  // namespace Kas
