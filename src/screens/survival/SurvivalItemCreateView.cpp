#include "screens/survival/SurvivalItemCreateView.h"

#include "core/Requests.h"
#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(SurvivalItemCreateView);
REGISTER(Ka2SurvivalItemCreateView);

using Kind = Game::Survival::ItemType;

SurvivalItemCreateView::SurvivalItemCreateView()
    : SurvivalItemsView(SurvivalPage::Crafting,
                        {Kind::Target, Kind::Tool, Kind::Amenity, Kind::Goods, Kind::Material}) {}

/// Opens the page in its first or its second mode, since some cores begin with the second.
void SurvivalItemCreateView::EnterMode(int mode, const Game::UpdateFrame& frame) {
  constexpr int closing = 7;  // all later modes close the page, too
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
  if (mode == Main) SendRequest(selectedTabId_, selectedItemId_);
}

void SurvivalItemCreateView::SendRequest(int tab, int item) {
  WriteMessage(Game::SurvivalItemCreateRequest{.TabNo = tab, .ItemId = item});
}

bool SurvivalItemCreateView::IsListed(const Item& item) const {
  return item.Type != Kind::Target || item.IsClassTarget;
}

void SurvivalItemCreateView::ShowDetails(const Item* item) {
  SurvivalItemsView::ShowDetails(item);
  bool canCreate = item && item->CanCreate;
  SetRestingLook(*CreateButton, canCreate ? "Normal" : "Disabled");
  CreateButton->Navigates = canCreate;
  auto tile = FindTile(selectedItemId_);  // gets the focus back when nothing more can be made
  if (!canCreate && tile && EventSystem::GetSelected() == CreateButton->GetObject())
    EventSystem::Select(tile->GetObject());
}

void SurvivalItemCreateView::OnClickCreateItem() {
  if (auto tile = FindTile(selectedItemId_); tile && tile->ItemInfo.CanCreate) tile->Flash();
  CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuEnter);
}

// ---- title 2

std::optional<int> Ka2SurvivalItemCreateView::FindMode(const Game::UpdateFrame& frame) const {
  return int(frame.Ka2SurvivalItemCreate.Mode);
}

void Ka2SurvivalItemCreateView::ReadUpdate(const Game::UpdateFrame& frame) {
  auto& update = frame.Ka2SurvivalItemCreate;
  if (int(update.Mode) != mode_ || update.ItemDiff != -1) camp_.Apply(update.Items);
  camp_.ItemDiff = update.ItemDiff;
}

void Ka2SurvivalItemCreateView::EnterMode(int mode, const Game::UpdateFrame& frame) {
  if (mode != Opening) SurvivalItemCreateView::EnterMode(mode, frame);
}

void Ka2SurvivalItemCreateView::SendRequest(int tab, int item) {
  WriteMessage(GameKa2::Ka2UpdateSurvivalItemCreateRequest{.TabNo = tab, .ItemId = item});
}

}  // namespace Kas
