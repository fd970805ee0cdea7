#include "engine/ui/Button.h"

namespace Kas {

REGISTER(Button);

void Button::Press() {
  if (GetObject().IsActiveInScene() && IsInteractable()) Click.Fire(*this);
}

void Button::OnPointerClick(PointerEvent& event) {
  if (event.Button == PointerButton::Left) Press();
}

void Button::OnSubmit(SelectedEvent&) {
  if (!IsInteractable()) return;
  Flash();
  Press();
}

}  // namespace Kas
