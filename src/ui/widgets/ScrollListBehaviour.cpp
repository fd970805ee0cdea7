#include "ui/widgets/ScrollListBehaviour.h"

#include <algorithm>
#include <cmath>

namespace Kas {

REGISTER(ScrollListBehaviour);

void ScrollListBehaviour::Created() {
  if (Owner) listOwner_ = Owner->Get<IScrollListOwner>();
}

void ScrollListBehaviour::Update() {
  UpdateVisibleRows();
  FitContent();
}

void ScrollListBehaviour::Clear() {
  DeleteRows();
  items_.clear();
}

void ScrollListBehaviour::DeleteRows() {
  for (auto& item : items_) {
    if (item.Obj) listOwner_->DeleteItem(item);
    item.Obj = None;
  }
}

void ScrollListBehaviour::RedrawAll() {
  DeleteRows();
  Update();
}

Vector2 ScrollListBehaviour::GetItemPosition(int index) const {
  int row = index / GetColumns(), column = index % GetColumns();
  int y = -(ItemHeight / 2) - MarginTop - row * (ItemHeight + Margin);
  int x = GetColumns() < 2 ? MarginLeft : MarginLeft + ItemWidth / 2 + column * (ItemWidth + ColumnMargin);
  return {float(x), float(y)};
}

void ScrollListBehaviour::UpdateVisibleRows() {
  float scrolled = ScrollView->GetOffset().Y, height = ScrollView->GetRect().GetFullSize().Y;
  auto pitch = float(std::max(Margin + ItemHeight, 1));
  auto first = std::floor((scrolled - float(ItemExtent + MarginTop)) / pitch);
  auto end = std::ceil((scrolled + height + float(ItemExtent - MarginTop)) / pitch);
  for (auto& item : items_) {
    auto row = float(item.Index / GetColumns());
    bool isInside = row >= first && row < end;
    if (isInside && !item.Obj) ShowRow(item);
    if (isInside || !item.Obj) continue;
    listOwner_->DeleteItem(item);
    item.Obj = None;
  }
  if (EmptyText) EmptyText->SetActive(items_.empty());
}

void ScrollListBehaviour::ShowRow(ScrollItem& item) {
  item.Obj = listOwner_->CreateItem(item);
  item.Obj->SetParent(ScrollView->Content->GetObject());
  auto& rect = *item.Obj->Get<Rect>();
  rect.AnchorMin = rect.AnchorMax = {GetColumns() < 2 ? 0.5f : 0, 1};
  rect.Position = GetItemPosition(item.Index);
  item.Obj->SetActive(true);
}

void ScrollListBehaviour::FitContent() {
  int rows = (int(items_.size()) + GetColumns() - 1) / GetColumns();
  auto height = std::max(float(MarginTop + MarginBottom + rows * (Margin + ItemHeight) - Margin),
                         ScrollView->GetRect().GetFullSize().Y);
  if (height == cachedContentHeight_) return;
  cachedContentHeight_ = height;
  ScrollView->Content->SetFullHeight(height);
}

}  // namespace Kas
