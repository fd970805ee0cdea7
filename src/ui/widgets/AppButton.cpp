#include "ui/widgets/AppButton.h"

#include "ui/AppUiManager.h"

namespace Kas {

REGISTER(AppButton);

void AppButton::Created() {
  if (AppUiManager::TouchEnabled) Transition = Kas::Transition::None;
}

void AppButton::OnPointerClick(PointerEvent& event) {
  if (AppUiManager::Current && IsInteractable()) AppUiManager::Current->OnSubmit(GetObject());
  Button::OnPointerClick(event);
}
void AppButton::OnSubmit(SelectedEvent& event) {
  if (AppUiManager::Current && IsInteractable()) AppUiManager::Current->OnSubmit(GetObject());
  Button::OnSubmit(event);
}

void AppButton::ShowLook(Look look, bool isAtOnce) {
  if (auto& manager = AppUiManager::Current) {
    if (look == Look::Normal) manager->OnUnpressed(GetObject());
    else if (look != Look::Disabled) manager->OnPressed(GetObject());
  }
  Button::ShowLook(look, isAtOnce);
}

}  // namespace Kas
