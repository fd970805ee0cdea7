#include "screens/survival/SurvivalItemsView.h"

#include <algorithm>

#include "core/Marker.h"
#include "core/Util.h"
#include "engine/ui/EventSystem.h"

namespace Kas {

std::string SurvivalItemsView::GetSecretText() { return Marker::T("？？？").Text(); }

/// Some cores send the list of things long after the page has opened. It can also grow when something was made.
void SurvivalItemsView::Process(int mode, const Game::UpdateFrame&) {
  if (IsOpen() && GetListedIds() != listedIds_) ShowTabs();
  else if (mode == Opening || camp_.ItemDiff != -1) RefreshItems();
}

// ---- tabs

bool SurvivalItemsView::IsOnTab(const Item& item, int tab) const {
  return tab > 0 && size_t(tab) <= kinds_.size() && item.Type == kinds_[size_t(tab - 1)];
}

std::vector<int> SurvivalItemsView::GetListedIds() const {
  std::vector<int> ids;
  for (auto& item : camp_.Items)
    if (IsListed(item)) ids.push_back(item.Id);
  return ids;
}

void SurvivalItemsView::OpenFirstTab(int noItem) {
  selectedTabId_ = 0;
  selectedItemId_ = noItem;
  ShowTabs();
}

/// The open tab, and the selected thing on it, stay as long as they exist.
void SurvivalItemsView::ShowTabs() {
  auto hasThings = [this](int tab) {
    return std::any_of(camp_.Items.begin(), camp_.Items.end(),
                       [&](auto& item) { return IsOnTab(item, tab) && IsListed(item); });
  };
  int openTab = hasThings(selectedTabId_) ? selectedTabId_ : 0;
  for (auto& tab : Tabs->GetObject().GetAllInChildren<Toggle>()) {
    int id = Util::GetId(*tab);
    bool isShown = hasThings(id);
    tab->GetObject().SetActive(isShown);
    if (isShown && openTab == 0) openTab = id;
    tab->SetQuietly(isShown && openTab == id);
  }
  listedIds_ = GetListedIds();
  OpenTab(std::max(openTab, 1));
}

void SurvivalItemsView::OpenTab(int tab) {
  bool wasOpen = std::exchange(selectedTabId_, tab) == tab;
  ItemRow->DestroyAll();
  tiles_.clear();
  const Item* first = nullptr;
  for (auto& item : camp_.Items) {
    if (!IsOnTab(item, tab)) continue;
    if (!first || (IsGoal(item) && !IsGoal(*first))) first = &item;
    if (!IsListed(item)) continue;
    auto& object = ItemRow->Create();
    object.Name = "Button:" + std::to_string(item.Id);
    tiles_.push_back(object.Get<SurvivalItem>());
    ShowTile(*tiles_.back(), item);
  }
  Scroll->SetFraction({0, 1});
  if (first) Select(wasOpen && FindTile(selectedItemId_) ? selectedItemId_ : first->Id);
  else ShowDetails(nullptr);
  auto chosen = FindTile(selectedItemId_);
  if (!tiles_.empty()) EventSystem::OfferFocus((chosen ? chosen : tiles_[0])->GetObject());
}

// ---- things

void SurvivalItemsView::ShowTile(SurvivalItem& tile, const Item& item) {
  bool isKnown = IsKnown(item), isChosen = item.Id == selectedItemId_;
  tile.Show(item, IsAvailable(item) || !isKnown);
  if (!isKnown) {
    tile.Icon->GetObject().SetActive(false);
    tile.Unknown->SetActive(true);
    tile.Name->Text = GetSecretText();
  }
  SetRestingLook(*tile.GetObject().Get<Button>(), isChosen ? "Chosen" : isKnown ? "Normal" : "Disabled");
}

void SurvivalItemsView::RefreshItems() {
  for (auto& tile : tiles_)
    if (auto* item = camp_.FindItem(tile->ItemInfo.Id)) ShowTile(*tile, *item);
  if (auto* item = camp_.FindItem(selectedItemId_)) ShowDetails(item);
}

void SurvivalItemsView::Select(int id) {
  selectedItemId_ = id;
  RefreshItems();
}

void SurvivalItemsView::ShowDetails(const Item* item) {
  bool isKnown = item && IsKnown(*item);
  Picture->GetObject().SetActive(isKnown);
  Unseen->SetActive(item && !isKnown);
  if (isKnown) ShowItem(*Picture, Things, Atlas, *item);
  Title->Text = isKnown ? item->Name : item ? GetSecretText() : "";
  Count->Text = isKnown && item->Count > 0 ? std::to_string(item->Count) : "";
  TextDesc->Text = item ? item->Desc : "";
}

Ref<SurvivalItem> SurvivalItemsView::FindTile(int id) const {
  auto found = std::find_if(tiles_.begin(), tiles_.end(), [id](auto& tile) { return tile->ItemInfo.Id == id; });
  return found == tiles_.end() ? None : *found;
}

// ---- what the template calls

void SurvivalItemsView::OnClickTab(Object& tab) {
  int id = Util::GetId(tab);
  if (tab.Get<Toggle>()->IsOn && id != selectedTabId_) OpenTab(id);
}

void SurvivalItemsView::OnClickItem(Object& tile) { Select(Util::GetId(tile)); }

}  // namespace Kas
