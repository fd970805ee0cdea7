#include "screens/survival/SurvivalItemCreateView.h"

#include "core/GameSetting.h"
#include "core/Requests.h"

namespace Kas {

REGISTER(SurvivalItemCreateView);

using Kind = Game::Survival::ItemType;

SurvivalItemCreateView::SurvivalItemCreateView()
    : SurvivalItemsView(SurvivalPage::Making, {Kind::Target, Kind::Tool, Kind::Amenity, Kind::Goods, Kind::Material}) {}

void SurvivalItemCreateView::EnterMode(int mode, const Game::UpdateFrame& frame) {
  constexpr int closing = 7, closingTutorial = 8;
  SurvivalItemsView::EnterMode(mode, frame);
  if (mode == Settling) {
    Open();
    OpenFirstTab();
  } else if (mode == closing || mode == closingTutorial) {
    selectedTabId_ = 0;
    Close();
  }
}

void SurvivalItemCreateView::Process(int mode, const Game::UpdateFrame&) {
  if (mode != Main) return;
  if (camp_.ItemDiff != -1) RefreshItems();
  if (GameSetting::IsKa1)
    WriteMessage(Game::SurvivalItemCreateRequest{.TabNo = selectedTabId_, .ItemId = selectedItemId_});
  else WriteMessage(GameKa2::Ka2UpdateSurvivalItemCreateRequest{.TabNo = selectedTabId_, .ItemId = selectedItemId_});
}

/// In the first title, only one of several aims counts at a time.
bool SurvivalItemCreateView::IsListed(const Item& item) const {
  return !GameSetting::IsKa1 || item.Type != Kind::Target || item.IsClassTarget;
}

void SurvivalItemCreateView::ShowChoice(const Item* item) {
  SurvivalItemsView::ShowChoice(item);
  SetRestingLook(*CreateButton, item && item->CanCreate ? "Normal" : "Disabled");
}

void SurvivalItemCreateView::OnClickCreateItem() {
  if (auto tile = FindTile(selectedItemId_); tile && tile->ItemInfo.CanCreate) tile->Flash();
  CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuEnter);
}

}  // namespace Kas
