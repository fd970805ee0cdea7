#include "ui/CustomStandaloneInputModule.h"

#include "core/Sounds.h"
#include "input/VirtualInputManager.h"

namespace Kas {

REGISTER(CustomStandaloneInputModule);

void CustomStandaloneInputModule::SetIfUseMouse(bool use) { IfUseMouse = use; }

void CustomStandaloneInputModule::Disabled() {
  if (EventSystem::Module != Ref<InputModule>(*this, *this)) return;
  EventSystem::Module = None;
  EventSystem::Select(None);
}

const HidInputData::DataAxis* CustomStandaloneInputModule::GetAxis() const {
  switch (Arrow) {
    case OptionArrowEnum::LeftStickAndPad:
      return &Hid::RawArrow();
    case OptionArrowEnum::LeftStick:
      return &Hid::LeftStick();
    case OptionArrowEnum::Pad:
      return &Hid::Pad();
    case OptionArrowEnum::RightStick:
      return &Hid::RightStick();
    case OptionArrowEnum::None:
      break;
  }
  return nullptr;
}

bool CustomStandaloneInputModule::IsButtonDown(OptionButtonEnum button) {
  using enum VirtualInputManager::UiButton;
  if (button == OptionButtonEnum::None) return false;
  return VirtualInputManager::IsPressed(button == OptionButtonEnum::Enter ? Confirm : Back);
}

void CustomStandaloneInputModule::Process() {
  VirtualInputManager::Update();
  if (EventSystem::SendUpdateSelected() || !EventSystem::SendsNavigation) return;
  bool submits = IsButtonDown(Submit), cancels = IsButtonDown(Cancel);
  // A button that is pressed now comes before a direction that is only held.
  bool skipsMove = (submits || cancels) && GetAxis() && !GetAxis()->PushedAxis();
  if (!skipsMove && SendMove()) return;
  if (submits) {
    if (UiManager && EventSystem::GetSelected()) UiManager->OnSubmit(*EventSystem::GetSelected());
    EventSystem::SendSubmit();
  }
  if (cancels) EventSystem::SendCancel();
}

bool CustomStandaloneInputModule::SendMove() {
  auto* axis = GetAxis();
  if (!axis) return false;
  Vector2 direction{float(axis->X()), float(axis->Y())};
  if (!VirtualInputManager::AreDirectionsForUi()) direction = {};
  if (!move_.IsDue(direction, axis->PushedAxis(), RepeatDelay, 1 / InputActionsPerSecond)) return false;
  auto before = EventSystem::GetSelected();
  bool isUsed = EventSystem::SendMove(direction, axis->PushedAxis());
  if (EventSystem::GetSelected() != before) AppUtil::PlayCursorSe();
  return isUsed;
}

}  // namespace Kas
