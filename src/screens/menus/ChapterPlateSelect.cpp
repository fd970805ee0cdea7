#include "screens/menus/ChapterPlateSelect.h"

#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(ChapterPlateSelect);

void ChapterPlateSelect::Activate(int chapter, int openParts) {
  constexpr int prologue = 0, epilogue = 7;
  CloseAtOnce();
  dialog_ = chapter == prologue || chapter == epilogue ? DialogSingle : DialogMulti;
  for (size_t part = 0; part < Parts.size(); ++part) Parts[part]->Interactable = openParts >> part & 1;
  dialog_->GetObject().SetActive(true);
  // The focus starts in the dialog. A finger can still choose another chapter.
  EventSystem::MoveFocus(dialog_->GetObject().GetInChildren<Button>()->GetObject());
}

void ChapterPlateSelect::DeActivate() {
  if (!dialog_) return;
  auto& dialog = *std::exchange(dialog_, None);
  if (!dialog.GetObject().IsActiveInScene()) return CloseAtOnce();
  dialog.Play("Close", [self = Ref(*this), closed = Ref(dialog)] {
    if (self && closed && closed != self->dialog_) closed->GetObject().SetActive(false);  // unless it was opened again
  });
}

void ChapterPlateSelect::CloseAtOnce() {
  dialog_ = None;
  DialogSingle->GetObject().SetActive(false);
  DialogMulti->GetObject().SetActive(false);
}

}  // namespace Kas
