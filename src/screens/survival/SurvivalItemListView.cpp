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
    : SurvivalItemsView(SurvivalPage::Stores, {Kind::Amenity, Kind::Target, Kind::Tool, Kind::Goods, Kind::Material}) {}

// ---- what the core wants

/// The first title's core hears of the choice also while the page isn't seen.
void SurvivalItemListView::BeforeProcess(const Game::UpdateFrame& frame) {
  SurvivalItemsView::BeforeProcess(frame);
  bool isMeant = GameSetting::IsKa1 && frame.UpdateSurvival.Target == int(SurvivalPage::Stores);
  if (isMeant && !gameViewState_.Active) Tell(selectedTabId_, selectedItemId_, selectedCharacterId_);
}

void SurvivalItemListView::EnterMode(int mode, const Game::UpdateFrame& frame) {
  constexpr int using_ = 6, closing = 8, ended = 9, nothing = 20;
  SurvivalItemsView::EnterMode(mode, frame);
  switch (mode) {
    case Opening:
      Open();
      AskWhoGetsIt(false);
      OpenFirstTab(nothing);
      break;
    case Main:
      AskWhoGetsIt(false);
      break;
    case using_:
      AskWhoGetsIt(true);
      break;
    case closing:
    case ended:  // some cores come here at once
      Close();
      break;
  }
}

void SurvivalItemListView::Process(int mode, const Game::UpdateFrame& frame) {
  SurvivalItemsView::Process(mode, frame);
  ShowCleanLevel();
  if (camp_.CharacterDiff >= 0) ShowPeople();
  Tell(selectedTabId_, selectedItemId_, selectedCharacterId_);
}

void SurvivalItemListView::Tell(int tab, int item, int person) {
  WriteMessage(Game::SurvivalItemListRequest{.TabNo = tab, .ItemId = item, .TargetCharacter = person});
}

// ---- things

bool SurvivalItemListView::IsKnown(const Item& item) const { return item.Count != -1 || item.Type == Kind::Target; }

void SurvivalItemListView::ShowChoice(const Item* item) {
  SurvivalItemsView::ShowChoice(item);
  if (item && item->Count == -1) TextDesc->Text = GetUnknown();
  auto offer = item ? FindOffer(*item) : None;
  for (auto& each : {UseItemButton, AllButton, CleanButton, OneHint}) each->SetActive(each == offer);
  ShowPeople();
}

/// What the leaf says of using a thing, and then of who gets it.
Ref<Object> SurvivalItemListView::FindOffer(const Item& item) const {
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
    row.ShowUse(helps && people[i].CanReceiveCurrentSelectedItem);
    row.ShowLevels(charaPanelOpened_);
    row.SetInteractable(OneHint->IsActive());
  }
}

/// The tiles give way meanwhile, and the leaf offers who else could have it.
void SurvivalItemListView::AskWhoGetsIt(bool isAsking) {
  if (std::exchange(charaPanelOpened_, isAsking) != isAsking) CharaPanelAnima->Play(isAsking ? "Open" : "Close");
  for (auto& covered : BlackFilter) covered->Interactable = !isAsking;
  ShowChoice(camp_.FindItem(selectedItemId_));
  if (auto tile = FindTile(selectedItemId_); tile && !isAsking) EventSystem::BeginAt(tile->GetObject());
  for (auto& answer : {AllButton, CleanButton})
    if (answer->IsActive()) EventSystem::BeginAt(answer);
  if (OneHint->IsActive() && !charactersRow_.empty()) EventSystem::BeginAt(charactersRow_[0]->GetObject());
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

// ---- the second title

std::optional<int> Ka2SurvivalItemListView::FindMode(const Game::UpdateFrame& frame) const {
  return int(frame.Ka2SurvivalItemList.Mode);
}

void Ka2SurvivalItemListView::TakeNews(const Game::UpdateFrame& frame) {
  auto& news = frame.Ka2SurvivalItemList;
  bool isOther = int(news.Mode) != mode_;
  if (isOther || news.ItemDiff != -1) camp_.Take(news.Items);
  if (isOther || news.CharacterDiff >= 0) camp_.Take(news.Characters);
  camp_.ItemDiff = news.ItemDiff;
  camp_.CharacterDiff = news.CharacterDiff;
  camp_.CleanLevel = news.CleanLevel;
}

void Ka2SurvivalItemListView::Tell(int tab, int item, int person) {
  WriteMessage(GameKa2::Ka2UpdateSurvivalItemListRequest{.TabNo = tab, .ItemId = item, .TargetCharacter = person});
}

}  // namespace Kas
