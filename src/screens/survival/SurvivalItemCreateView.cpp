#include "screens/survival/SurvivalItemCreateView.h"

#include "core/Requests.h"
#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(SurvivalItemCreateView);
REGISTER(Ka2SurvivalItemCreateView);

using Kind = Game::Survival::ItemType;

SurvivalItemCreateView::SurvivalItemCreateView()
    : SurvivalItemsView(SurvivalPage::Making, {Kind::Target, Kind::Tool, Kind::Amenity, Kind::Goods, Kind::Material}) {}

/// Some cores begin with the second mode.
void SurvivalItemCreateView::EnterMode(int mode, const Game::UpdateFrame& frame) {
  constexpr int closing = 7;  // all later ones end it, too
  SurvivalItemsView::EnterMode(mode, frame);
  if (mode == Opening || (mode == Settling && !IsOpen())) {
    Open();
    OpenFirstTab(0);
  } else if (mode >= closing) {
    selectedTabId_ = 0;
    Close();
  }
}

void SurvivalItemCreateView::Process(int mode, const Game::UpdateFrame& frame) {
  SurvivalItemsView::Process(mode, frame);
  if (mode == Main) Tell(selectedTabId_, selectedItemId_);
}

void SurvivalItemCreateView::Tell(int tab, int item) {
  WriteMessage(Game::SurvivalItemCreateRequest{.TabNo = tab, .ItemId = item});
}

bool SurvivalItemCreateView::IsListed(const Item& item) const {
  return item.Type != Kind::Target || item.IsClassTarget;
}

void SurvivalItemCreateView::ShowChoice(const Item* item) {
  SurvivalItemsView::ShowChoice(item);
  bool canCreate = item && item->CanCreate;
  SetRestingLook(*CreateButton, canCreate ? "Normal" : "Disabled");
  CreateButton->Navigates = canCreate;
  auto tile = FindTile(selectedItemId_);  // keys and pad go back to it with the last one that could be made
  if (!canCreate && tile && EventSystem::GetSelected() == CreateButton->GetObject())
    EventSystem::Select(tile->GetObject());
}

void SurvivalItemCreateView::OnClickCreateItem() {
  if (auto tile = FindTile(selectedItemId_); tile && tile->ItemInfo.CanCreate) tile->Flash();
  CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuEnter);
}

// ---- the second title

std::optional<int> Ka2SurvivalItemCreateView::FindMode(const Game::UpdateFrame& frame) const {
  return int(frame.Ka2SurvivalItemCreate.Mode);
}

void Ka2SurvivalItemCreateView::TakeNews(const Game::UpdateFrame& frame) {
  auto& news = frame.Ka2SurvivalItemCreate;
  if (int(news.Mode) != mode_ || news.ItemDiff != -1) camp_.Take(news.Items);
  camp_.ItemDiff = news.ItemDiff;
}

void Ka2SurvivalItemCreateView::EnterMode(int mode, const Game::UpdateFrame& frame) {
  if (mode != Opening) SurvivalItemCreateView::EnterMode(mode, frame);
}

void Ka2SurvivalItemCreateView::Tell(int tab, int item) {
  WriteMessage(GameKa2::Ka2UpdateSurvivalItemCreateRequest{.TabNo = tab, .ItemId = item});
}

}  // namespace Kas
