#include "screens/galleries/SqGallery.h"

#include <algorithm>

#include "core/AppUtil.h"
#include "engine/Log.h"
#include "engine/animation/Animator.h"
#include "engine/ui/EventSystem.h"

namespace Kas {

void SqGallery::ClearList() {
  BaseListItem->DestroyAll();
  listItem_.clear();
}

void SqGallery::AddListItem(const SequenceInfo& info) {
  auto row = BaseListItem->Create().Get<SequenceInfoParam>();
  row->Info = info;
  row->Text->Text = info.Name;
  row->ShowFlag(info.Flag);
  row->SelectBg->SetActive(false);
  listItem_.push_back(row);
  if (listItem_.size() > 1) return;
  ShowChosen(row);
  ScrollView->SetFraction({0, 1});
  if (ButtonOK->IsActiveInScene()) EventSystem::OfferFocus(row->GetObject());  // the list opened before its rows came
}

void SqGallery::UpdateItem(const SequenceInfo& info) {
  for (auto& row : listItem_) {
    if (row->Info->Id != info.Id) continue;
    row->ShowFlag(info.Flag);
    if (!info.Name.empty()) row->Text->Text = info.Name;  // the old name may have included a price
    if (selectId_ == info.Id) ShowChosen(row);
  }
}

void SqGallery::Enabled() {
  mode_ = -1;
  if (!listItem_.empty()) selectId_ = listItem_.front()->Info->Id;
  ScrollView->SetFraction({0, 1});
  ShowList(false, false);
}

void SqGallery::UpdateView(const Game::UpdateFrame& frame) {
  int old = std::exchange(mode_, frame.UpdateGallery.Mode);
  if (old != mode_) {
    if (LogEnabled) Log::Info("{}: change mode {} -> {}", GetObject().Name, old, mode_);
    EnterMode();
  }
  ShowMode();
  GrumboMedal->Text = std::to_string(AppUtil::GetGrumboMedal(frame));
  UpdateBackButton(frame);
}

void SqGallery::ShowList(bool isShown, bool hasButton) {
  bool isOpening = isShown && hasButton && !ButtonOK->IsActiveInScene();
  Contents->SetActive(isShown);
  ButtonOK->SetActive(hasButton);
  if (!isOpening) return;
  for (auto& row : listItem_) {
    if (row->Info->Id != selectId_) continue;
    ShowChosen(row);
    EventSystem::OfferFocus(row->GetObject());
  }
}

void SqGallery::ShowChosen(const Ref<SequenceInfoParam>& row) {
  selectId_ = row->Info->Id;
  SequenceInfoParam::ShowChosen(listItem_, row);
  bool isLocked = row->Info->Flag == Locked;
  Preview->Show(selectId_, row->Text->Text, row->IsAvailable(), isLocked);
  ButtonOK->Get<Animator>()->SetBool("Missing", isLocked);
}

void SqGallery::Choose(const Ref<SequenceInfoParam>& row) {
  if (selectId_ == row->Info->Id) return;
  ShowChosen(row);
  SendSelect(selectId_);
}

void SqGallery::Confirm(int id) {
  pause_.Begin();
  SendEnter(id);
}

void SqGallery::OnBackClick() {
  if (!pause_.TryTap()) return;
  SendBack();
  ButtonOK->SetActive(false);
  Playable->Play("Close");
}

// ---- what the template calls

void SqGallery::OnClickListButton(const Ref<SequenceInfoParam>& row) { Choose(row); }

void SqGallery::OnClickOkButton() {
  if (pause_.IsOver() && CanConfirm()) Confirm(selectId_);
}

void SqGallery::OnAnimationEndByClose() { GetObject().SetActive(false); }

}  // namespace Kas
