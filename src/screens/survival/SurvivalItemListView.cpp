#include "screens/survival/SurvivalItemListView.h"

#include <algorithm>

#include "core/GameSetting.h"
#include "core/Marker.h"
#include "core/Requests.h"
#include "core/Sounds.h"
#include "core/Util.h"
#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(SurvivalItemListView);
REGISTER(Ka2SurvivalItemListView);

using Kind = Game::Survival::ItemType;
using enum Game::Survival::AmenityType;
using enum Game::Survival::TargetCharacter;

SurvivalItemListView::SurvivalItemListView()
    : SurvivalItemsView(SurvivalPage::Inventory,
                        {Kind::Amenity, Kind::Target, Kind::Tool, Kind::Goods, Kind::Material}) {}

// ---- the core's requests

/// Title 1's core is sent the choice even while the page is hidden.
void SurvivalItemListView::BeforeProcess(const Game::UpdateFrame& frame) {
  SurvivalItemsView::BeforeProcess(frame);
  bool isCurrentPage = GameSetting::IsKa1 && frame.UpdateSurvival.Target == int(SurvivalPage::Inventory);
  if (isCurrentPage && !gameViewState_.Active) SendRequest(selectedTabId_, selectedItemId_, selectedCharacterId_);
}

void SurvivalItemListView::EnterMode(int mode, const Game::UpdateFrame& frame) {
  constexpr int choosingPerson = 6, closing = 8, ended = 9, noItem = 20;
  SurvivalItemsView::EnterMode(mode, frame);
  switch (mode) {
    case Opening:
      Open();
      SetCharaPanelOpen(false);
      OpenFirstTab(noItem);
      break;
    case Main:
      SetCharaPanelOpen(false);
      break;
    case choosingPerson:
      SetCharaPanelOpen(true);
      break;
    case closing:
    case ended:  // some cores skip the mode before
      Close();
      break;
  }
}

void SurvivalItemListView::Process(int mode, const Game::UpdateFrame& frame) {
  SurvivalItemsView::Process(mode, frame);
  ShowCleanLevel();
  if (camp_.CharacterDiff >= 0) ShowPeople();
  SendRequest(selectedTabId_, selectedItemId_, selectedCharacterId_);
}

void SurvivalItemListView::SendRequest(int tab, int item, int person) {
  WriteMessage(Game::SurvivalItemListRequest{.TabNo = tab, .ItemId = item, .TargetCharacter = person});
}

// ---- things

bool SurvivalItemListView::IsKnown(const Item& item) const { return item.Count != -1 || item.Type == Kind::Target; }

void SurvivalItemListView::ShowDetails(const Item* item) {
  SurvivalItemsView::ShowDetails(item);
  if (item && item->Count == -1) TextDesc->Text = GetSecretText();
  auto action = item ? FindActionControl(*item) : None;
  for (auto& control : {UseItemButton, AllButton, CleanButton, OneHint}) control->SetActive(control == action);
  ShowPeople();
}

/// Returns the control that the detail page offers: first for using the thing, then for choosing who gets it.
Ref<Object> SurvivalItemListView::FindActionControl(const Item& item) const {
  if (!charaPanelOpened_) return item.Type == Kind::Amenity && item.Count > 0 ? UseItemButton : None;
  if (item.AmenityType == CleaningRecovery) return CleanButton;
  return item.Target == One ? OneHint : AllButton;
}

// ---- people

void SurvivalItemListView::ShowPeople() {
  auto& people = camp_.Characters;
  if (charactersRow_.size() != people.size()) {
    CharaRow->DestroyAll();
    charactersRow_.clear();
    for (size_t i = 0; i < people.size(); ++i) {
      auto& object = CharaRow->Create();
      object.Name = "Chara:" + std::to_string(i);
      charactersRow_.push_back(object.Get<ActionSettingCharaRow>());
    }
  }
  auto* item = camp_.FindItem(selectedItemId_);
  bool helps = item && item->AmenityType != NotAmenity && item->AmenityType != CleaningRecovery && item->Count > 0;
  for (size_t i = 0; i < people.size(); ++i) {
    auto& row = *charactersRow_[i];
    row.Show(int(i), people[i]);
    row.ShowUseful(helps && people[i].CanReceiveCurrentSelectedItem);
    row.ShowLevels(charaPanelOpened_);
    row.SetInteractable(OneHint->IsActive());
  }
}

/// Opens or closes the panel on which the player chooses who gets the selected thing. While it is open, the tiles take
/// no input, and the detail page says who can get the thing: everybody, the camp, or one person.
void SurvivalItemListView::SetCharaPanelOpen(bool isOpen) {
  if (std::exchange(charaPanelOpened_, isOpen) != isOpen) CharaPanelAnima->Play(isOpen ? "Open" : "Close");
  for (auto& group : BlackFilter) group->Interactable = !isOpen;
  ShowDetails(camp_.FindItem(selectedItemId_));
  if (auto tile = FindTile(selectedItemId_); tile && !isOpen) EventSystem::OfferFocus(tile->GetObject());
  for (auto& answer : {AllButton, CleanButton})
    if (answer->IsActive()) EventSystem::OfferFocus(answer);
  if (OneHint->IsActive() && !charactersRow_.empty()) EventSystem::OfferFocus(charactersRow_[0]->GetObject());
}

bool SurvivalItemListView::CanBeUsed(const Item& item) const {
  auto canReceive = [](auto& person) { return person.CanReceiveCurrentSelectedItem; };
  auto& people = camp_.Characters;
  if (item.Count == 0) return false;
  if (item.Target == All) return std::any_of(people.begin(), people.end(), canReceive);
  if (item.Target == Place) return camp_.CleanLevel != 100;
  auto* person = camp_.FindCharacter(selectedCharacterId_);
  return item.Target != One || (person && canReceive(*person));
}

// ---- what the template calls

void SurvivalItemListView::OnUseItemClick() {
  if (IsReady() && UseItemButton->IsActive()) CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuEnter);
}

void SurvivalItemListView::OnSelectCharacterClick(Object& person) {
  selectedCharacterId_ = person.Get<ActionSettingCharaRow>()->CharaId;
}

void SurvivalItemListView::OpenConfirmDialog() {
  auto* item = camp_.FindItem(selectedItemId_);
  if (!item || !CanBeUsed(*item)) return AppUtil::PlayNgSe();
  AppUtil::PlayDialogOkSe();
  auto nothing = [] {};
  SurvivalConfirmDialog::Option question{
      .Message = Marker::T("アイテムを使用しますか？").Text(), .NoSe = true, .YesAction = nothing, .NoAction = nothing};
  Ask(question).Done([](bool isYes) {
    if (isYes) CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuEnter);
  });
}

// ---- title 2

std::optional<int> Ka2SurvivalItemListView::FindMode(const Game::UpdateFrame& frame) const {
  return int(frame.Ka2SurvivalItemList.Mode);
}

void Ka2SurvivalItemListView::ReadUpdate(const Game::UpdateFrame& frame) {
  auto& update = frame.Ka2SurvivalItemList;
  bool isNewMode = int(update.Mode) != mode_;
  if (isNewMode || update.ItemDiff != -1) camp_.Apply(update.Items);
  if (isNewMode || update.CharacterDiff >= 0) camp_.Apply(update.Characters);
  camp_.ItemDiff = update.ItemDiff;
  camp_.CharacterDiff = update.CharacterDiff;
  camp_.CleanLevel = update.CleanLevel;
}

void Ka2SurvivalItemListView::SendRequest(int tab, int item, int person) {
  WriteMessage(GameKa2::Ka2UpdateSurvivalItemListRequest{.TabNo = tab, .ItemId = item, .TargetCharacter = person});
}

}  // namespace Kas
