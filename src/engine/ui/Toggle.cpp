#include "engine/ui/Toggle.h"

namespace Kas {

REGISTER(Toggle);
REGISTER(ToggleGroup);

void Toggle::Set(bool isOn) { Change(isOn, true); }
void Toggle::SetQuietly(bool isOn) { Change(isOn, false); }

void Toggle::Change(bool isOn, bool firesChanged) {
  if (IsOn == isOn) return;
  IsOn = isOn;
  if (IsOn && Group)
    for (auto& other : Group->GetObject().GetAllInChildren<Toggle>())
      if (other->Group == Group && &*other != this) other->Change(false, firesChanged);
  Show();
  if (firesChanged) Changed.Fire(*this);
}

void Toggle::Flip() {
  if (!IsInteractable()) return;
  if (!IsOn || !Group || Group->MayBeNone) Set(!IsOn);
}

void Toggle::OnPointerClick(PointerEvent& event) {
  if (event.Button == PointerButton::Left) Flip();
}
void Toggle::OnSubmit(SelectedEvent&) {
  Flash();
  Flip();
}

void Toggle::Created() { Show(); }
void Toggle::Enabled() {
  Selectable::Enabled();
  Show();
}

void Toggle::Show() {
  if (OnLook) OnLook->SetActive(IsOn);
  if (OffLook) OffLook->SetActive(!IsOn);
  if (Switch) Switch->SetBool("On", IsOn);
}

Ref<Toggle> ToggleGroup::GetOn() const {
  for (auto& toggle : GetObject().GetAllInChildren<Toggle>())
    if (toggle->Group && &*toggle->Group == this && toggle->IsOn) return toggle;
  return None;
}

void ToggleGroup::SwitchAllOff() {
  while (auto toggle = GetOn()) toggle->SetQuietly(false);
}

}  // namespace Kas
