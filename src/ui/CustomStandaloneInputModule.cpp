#include "ui/CustomStandaloneInputModule.h"

#include "core/Sounds.h"
#include "input/VirtualInputManager.h"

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

/// Only a press that isn't the core's.
bool CustomStandaloneInputModule::IsButtonDown(OptionButtonEnum button) {
  using enum VirtualInputManager::Shared;
  auto isPressed = [](Key key) { return Input::Now().IsPressed(key); };
  auto isOwn = [](VirtualInputManager::Shared press) {
    EventSystem::BeginNavigating();
    return VirtualInputManager::IsOwn(press);
  };
  switch (button) {
    case OptionButtonEnum::Enter:
      if (isPressed(Key::Space) && isOwn(Space)) return true;
      return (Hid::Enter() || isPressed(Key::Enter) || isPressed(Key::S)) && isOwn(Confirm);
    case OptionButtonEnum::Cancel:
      return isPressed(Key::Escape) || (Hid::Cancel() && isOwn(Back));
    case OptionButtonEnum::None:
      break;
  }
  return false;
}

void CustomStandaloneInputModule::Process() {
  VirtualInputManager::Update();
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
  if (way != Vector2()) EventSystem::BeginNavigating();
  if (!VirtualInputManager::IsOwn(VirtualInputManager::Shared::Directions)) way = {};
  if (!move_.IsDue(way, axis->PushedAxis(), RepeatDelay, 1 / InputActionsPerSecond)) return false;
  auto before = EventSystem::GetSelected();
  bool isUsed = EventSystem::SendMove(way, axis->PushedAxis());
  if (EventSystem::GetSelected() != before) AppUtil::PlayCursorSe();
  return isUsed;
}

}  // namespace Kas
