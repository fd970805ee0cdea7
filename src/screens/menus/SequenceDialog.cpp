#include "screens/menus/SequenceDialog.h"

#include <algorithm>

#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(SqDifficultyMenu);
REGISTER(SqLanguageMenu);

void SequenceDialog::Open(bool isAsked) {
  if (!isAsked && hasBeenAsked_) return;
  hasBeenAsked_ = isAsked;
  if (Playable->GetCurrentStateName() == "SystemDialogOut") GetObject().SetActive(false);
  GetObject().SetActive(true);  // this also plays the animation
}

void SequenceQuestion::Choose(const SequenceInfoParam::List& rows, const Ref<SequenceInfoParam>& row, int& id) {
  SequenceInfoParam::ShowChosen(rows, row);
  id = row->Id;
  SequencePanel::SendSelect(GetSelectId());
  pause_.Begin();
}

void SequenceQuestion::OnClickOkButton() {
  if (!pause_.TryTap()) return;
  SequencePanel::SendEnter(GetSelectId());
  Close();
}

void SequenceQuestion::OnBackClick() {
  if (!pause_.TryTap()) return;
  SequencePanel::SendBack();
  Close();
}

// ---- difficulties

void SqDifficultyMenu::Enabled() {
  selectId1_ = selectId2_ = 1;
  for (auto* rows : {&ListItem1, &ListItem2}) {
    auto defaultRow = std::find_if(rows->begin(), rows->end(), [](auto& row) { return row->Id == 1; });
    if (defaultRow == rows->end()) continue;
    SequenceInfoParam::ShowChosen(*rows, *defaultRow);
    EventSystem::OfferFocus((*defaultRow)->GetObject());
  }
}

void SqDifficultyMenu::OnClickList1Button(const Ref<SequenceInfoParam>& row) { Choose(ListItem1, row, selectId1_); }
void SqDifficultyMenu::OnClickList2Button(const Ref<SequenceInfoParam>& row) { Choose(ListItem2, row, selectId2_); }

// ---- languages

void SqLanguageMenu::Enabled() {
  selectId_ = -1;
  SequenceInfoParam::ShowChosen(ListItem, None);
  EventSystem::OfferFocus(ListItem.front()->GetObject());
}

void SqLanguageMenu::OnClickListButton(const Ref<SequenceInfoParam>& row) {
  if (pause_.IsOver()) Choose(ListItem, row, selectId_);
}

}  // namespace Kas
