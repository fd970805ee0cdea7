#include "ui/CustomStandaloneInputModule.h"

#include "core/Sounds.h"

namespace Kas {

REGISTER(CustomStandaloneInputModule);

void CustomStandaloneInputModule::SetIfUseMouse(bool use) { IfUseMouse = use; }

void CustomStandaloneInputModule::Disabled() {
  if (EventSystem::Module == Ref<InputModule>(*this, *this)) EventSystem::Module = None;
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
  auto& input = Input::Now();
  switch (button) {
    case OptionButtonEnum::Enter:
      return Hid::Enter() || input.IsPressed(Key::Enter) || input.IsPressed(Key::Space) || input.IsPressed(Key::S);
    case OptionButtonEnum::Cancel:
      return Hid::Cancel() || input.IsPressed(Key::Escape);
    case OptionButtonEnum::None:
      break;
  }
  return false;
}

void CustomStandaloneInputModule::Process() {
  if (EventSystem::SendUpdateSelected() || !EventSystem::SendsNavigation || SendMove()) return;
  if (IsButtonDown(Submit)) {
    if (UiManager && EventSystem::GetSelected()) UiManager->OnSubmit(*EventSystem::GetSelected());
    EventSystem::SendSubmit();
  }
  if (IsButtonDown(Cancel)) EventSystem::SendCancel();
}

bool CustomStandaloneInputModule::SendMove() {
  auto* axis = GetAxis();
  if (!axis) return false;
  Vector2 way{float(axis->X()), float(axis->Y())};
  if (!move_.IsDue(way, axis->PushedAxis(), RepeatDelay, 1 / InputActionsPerSecond)) return false;
  auto before = EventSystem::GetSelected();
  bool isUsed = EventSystem::SendMove(way);
  if (EventSystem::GetSelected() != before) AppUtil::PlayCursorSe();
  return isUsed;
}

}  // namespace Kas
