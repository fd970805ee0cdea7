#include "screens/survival/SurvivalConfirmDialog.h"

#include "content/ResourceCache.h"
#include "core/Sounds.h"
#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(SurvivalConfirmDialog);

Promise<bool> SurvivalConfirmDialog::Open(Option option) {
  return ResourceCache::Create("SurvivalConfirmDialog").Then([option](const Ref<Object>& object) {
    auto dialog = object->Get<SurvivalConfirmDialog>();
    dialog->option_ = option;
    if (!option.Message.empty()) dialog->Message->Text = option.Message;
    opened = dialog;
    return ScreenLocker::Modal(object).Then(
        [dialog](const ScreenLocker::ModalInfo& info) { return !info.IsDiscarded && dialog->result_; });
  });
}

void SurvivalConfirmDialog::Withdraw(const Component& asker) {
  if (!opened || !opened->option_.Asker || &*opened->option_.Asker != &asker) return;
  opened->canAnswer_ = false;
  opened->Leave();
}

void SurvivalConfirmDialog::OnModalOpen() {
  GetObject().SetActive(true);
  EventSystem::Highlight(Buttons.back()->GetObject());
  Anima->Play("SystemDialogIn", [this] { canAnswer_ = true; });
}

/// Accepts the answer, unless the window is still opening or already closing.
void SurvivalConfirmDialog::Close(bool isYes) {
  if (!std::exchange(canAnswer_, false)) return;
  result_ = isYes;
  if (!isYes && option_.NoSe) AppUtil::PlayDialogCancelSe();
  (isYes ? option_.YesAction : option_.NoAction)();
  Leave();
}

void SurvivalConfirmDialog::Leave() {
  opened = None;
  for (auto& button : Buttons) button->Interactable = false;
  Anima->Play("SystemDialogOut", [this] { ScreenLocker::Unmodal(GetObject()); });
}

}  // namespace Kas
