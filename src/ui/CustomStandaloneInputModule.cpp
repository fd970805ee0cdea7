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
  auto isPressed = [](Key key) { return Input::Now().IsPressed(key); };
  switch (button) {
    case OptionButtonEnum::Enter:
      return Hid::Enter() || isPressed(Key::Enter) || isPressed(Key::Space) ||
             (isPressed(Key::S) && Hid::IsKeyHeld(Key::S));  // it reads on and chooses, but may also be typed
    case OptionButtonEnum::Cancel:
      return Hid::Cancel() || isPressed(Key::Escape);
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

/// A direction moves when it is pressed, and again and again while it is held.
bool CustomStandaloneInputModule::SendMove() {
  auto* axis = GetAxis();
  Vector2 way = axis ? Vector2{float(axis->X()), float(axis->Y())} : Vector2();
  if (way == Vector2()) {
    consecutiveMoveCount_ = 0;
    return false;
  }
  bool isSimilar = way.X * lastMoveVector_.X + way.Y * lastMoveVector_.Y > 0;
  double wait = isSimilar && consecutiveMoveCount_ == 1 ? RepeatDelay : 1 / InputActionsPerSecond;
  constexpr double rounding = 0.001;  // of a clock that counts frames
  if (!axis->PushedAxis() && Time::Unscaled <= prevActionTime_ + wait - rounding) return false;
  auto before = EventSystem::GetSelected();
  bool isUsed = EventSystem::SendMove(way);
  if (EventSystem::GetSelected() != before) AppUtil::PlayCursorSe();
  consecutiveMoveCount_ = isSimilar ? consecutiveMoveCount_ + 1 : 1;
  prevActionTime_ = Time::Unscaled;
  lastMoveVector_ = way;
  return isUsed;
}

}  // namespace Kas
