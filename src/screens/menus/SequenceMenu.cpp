#include "screens/menus/SequenceMenu.h"

#include <utility>

#include "engine/ui/EventSystem.h"
#include "ui/AppBrowser.h"

namespace Kas {

/// A row looks like an empty place until the core has sent its entry.
void SequenceMenu::Created() {
  canvasGroup_ = GetObject().Get<CanvasGroup>();
  for (auto& row : ListItem) row->SetAvailable(false);
}

void SequenceMenu::Enabled() {
  canvasGroup_->Interactable = false;
  isLeaving_ = true;
  if (BackGround) BackGround->Get<CanvasGroup>()->Alpha = 0;
  if (ScrollView) ScrollView->SetFraction({0, 1});
  if (ListItem.empty()) return;
  Choose(ListItem.front());
  EventSystem::OfferFocus(ListItem.front()->GetObject());
}

void SequenceMenu::SetItem(const SequenceInfo& info) {
  if (info.Id < 0 || size_t(info.Id) >= ListItem.size()) return;
  auto& row = *ListItem[size_t(info.Id)];
  row.Info = info;
  row.SetAvailable(info.Flag != 0);
  if (selectId_ == info.Id) UpdateConfirmButton();
}

void SequenceMenu::UpdateView(const Game::UpdateFrame& frame) {
  bool wasLeaving = std::exchange(isLeaving_, IsLeaving(frame));
  if (isLeaving_ && !wasLeaving) PlayCloseAnimation();
  bool canAnswer = IsWaiting(frame) && !isClosing_;
  bool couldAnswer = std::exchange(canvasGroup_->Interactable, canAnswer);
  if (canAnswer && !couldAnswer && chosen_) {  // a window over it may have closed
    UpdateConfirmButton();
    EventSystem::MoveFocus(chosen_->GetObject());
  }
  UpdateBackButton(frame);
  if (BackGround && AppBrowser::HasInstance())  // comes and goes with the arrow
    BackGround->Get<CanvasGroup>()->Alpha = AppBrowser::Instance->BackButton->Get<CanvasGroup>()->Alpha;
}

void SequenceMenu::Choose(const Ref<SequenceInfoParam>& row) {
  SequenceInfoParam::ShowChosen(ListItem, row);
  selectId_ = row->Id;
  chosen_ = row;
  ButtonOK->SetParent(*row->SelectBg);
  UpdateConfirmButton();
}

void SequenceMenu::UpdateConfirmButton() { ButtonOK->SetActive(chosen_ && CanConfirm(*chosen_)); }

void SequenceMenu::Confirm() {
  pause_.Begin();
  SendEnter(selectId_);
}

void SequenceMenu::OnBackClick() {
  if (!pause_.TryTap()) return;
  SendBack();
  PlayCloseAnimation();
}

void SequenceMenu::PlayCloseAnimation() {
  if (isClosing_ || !GetObject().IsActiveInScene()) return;
  isClosing_ = true;
  canvasGroup_->Interactable = false;
  SequenceInfoParam::ShowChosen(ListItem, None);
  Playable->Play("Close");
}

// ---- what the template calls

void SequenceMenu::OnClickListButton(const Ref<SequenceInfoParam>& row) {
  Choose(row);
  SendSelect(selectId_);
}

void SequenceMenu::OnClickOkButton() {
  if (ButtonOK->IsActive() && pause_.IsOver()) Confirm();
}

void SequenceMenu::OnAnimationEndByOut() { GetObject().SetActive(false); }

}  // namespace Kas
