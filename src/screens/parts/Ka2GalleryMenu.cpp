#include "screens/parts/Ka2GalleryMenu.h"

#include "core/AppUtil.h"
#include "core/Util.h"
#include "engine/ui/EventSystem.h"
#include "ui/widgets/StaysChosen.h"

namespace Kas {

REGISTER(Ka2GalleryRow);
REGISTER(Ka2GalleryMenu);

// ---- a row

void Ka2GalleryRow::Show(const MenuItemData& item) {
  Name->Text = item.Name;
  Medal->Text = std::to_string(item.Medal);
  Medal->GetObject().SetActive(item.IsViewMedal);
  New->SetActive(item.IsNew);
  ShowPurchased(item.Purchased);
}

void Ka2GalleryRow::Redraw(const MenuItemData& item) {
  Medal->GetObject().SetActive(item.IsViewMedal && !item.Purchased);
  New->SetActive(item.IsNew);
  ShowPurchased(item.Purchased);
}

void Ka2GalleryRow::ShowPurchased(bool isPurchased) { GetObject().Get<Animator>()->SetBool("Missing", !isPurchased); }

void Ka2GalleryRow::OnSubmit(SelectedEvent&) { GetObject().Get<StaysChosen>()->Press(); }

// ---- the list

void Ka2GalleryMenu::Created() {
  ActiveBg->Color = MainColor;
  if (Effect) Effect->Color = MainColor;
}

std::vector<MenuItemData> Ka2GalleryMenu::CreateMenuItems(const std::vector<GameKa2::Ka2GalleryItem>& items) {
  enum { ForSale = 1, New = 2 };
  std::vector<MenuItemData> result;
  for (auto& item : items)
    result.push_back({.Id = item.Id,
                      .IsNew = item.Flag == ForSale || item.Flag == New,
                      .Purchased = item.Flag > ForSale,
                      .Name = AppUtil::UnicodeToString(item.Name),
                      .IsViewMedal = item.Flag == ForSale,
                      .Medal = item.Price});
  return result;
}

void Ka2GalleryMenu::CreateItemObjects(const std::vector<MenuItemData>& items) {
  if (IsClosing()) {  // the earlier list is still closing
    Playable->Stop();
    PlayOpenComplated = false;
  }
  RemoveRows();  // the core may have left the earlier list without closing it
  Ref<Toggle> first;
  for (auto& item : items) {
    auto& row = MenuItemPool->Create();
    row.Name = "MenuItem:" + std::to_string(item.Id);
    Items[item.Id] = row.Get<Ka2GalleryRow>();
    Items[item.Id]->Show(item);
    if (!first) first = row.Get<Toggle>();
  }
  if (first) {
    first->Set(true);
    SelectId = items.front().Id;  // even while clicks are blocked
    if (PlayOpenComplated) EventSystem::OfferFocus(first->GetObject());
  }
  ScrollRect->SetFraction({0, 1});
}

/// The core may come back to the gallery while the list is closing, or just after.
void Ka2GalleryMenu::RedrawItems(const std::vector<MenuItemData>& items) {
  bool wasClosing = IsClosing();
  if (Items.empty()) CreateItemObjects(items);
  if (wasClosing) PlayOpen();
  for (auto& item : items)
    if (auto found = Items.find(item.Id); found != Items.end() && found->second) found->second->Redraw(item);
}

// ---- what the template calls

void Ka2GalleryMenu::OnClick(Object& row) {
  if (!row.Get<Toggle>()->IsOn || onClickBlock_) return;
  SelectId = Util::GetId(row);
}

/// From now on the list takes input. The chosen row is highlighted at once, so that the first key press already moves.
void Ka2GalleryMenu::OnAnimationEndOfOpen() {
  PlayOpenComplated = true;
  if (auto found = Items.find(SelectId); found != Items.end()) EventSystem::Highlight(found->second->GetObject());
  else
    EventSystem::OfferFocus(ScrollRect->GetObject());  // claims the back key for this screen, even if the list is empty
}

void Ka2GalleryMenu::OnAnimationEndOfClose() {
  RemoveRows();
  PlayOpenComplated = false;
}

void Ka2GalleryMenu::RemoveRows() {
  Items.clear();
  MenuItemPool->DestroyAll();
}

}  // namespace Kas
