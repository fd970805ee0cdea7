#pragma once

#include <any>

#include "engine/ui/ScrollView.h"

namespace Kas {

/// A long list in a scroll view. Rows exist only in and near the view: the list's owner creates and removes them.
class ScrollListBehaviour : public Component {
 public:
  struct ScrollItem {
    int Index = 0;
    std::any Data;
    Ref<Object> Obj;  // the row, while it is there
  };
  class IScrollListOwner {
   public:
    virtual Object& CreateItem(const ScrollItem& item) = 0;
    virtual void DeleteItem(const ScrollItem& item) = 0;

   protected:
    ~IScrollListOwner() = default;
  };

  FIELD(Ref<Object>, Owner, None);
  FIELD(Ref<Kas::ScrollView>, ScrollView);
  FIELD(Ref<Object>, EmptyText, None);  // shown while there is nothing in the list
  FIELD(int, MarginTop, 0);
  FIELD(int, MarginBottom, 0);
  FIELD(int, MarginLeft, 0);
  FIELD(int, Margin, 0);  // between rows
  FIELD(int, ItemHeight, 200);
  FIELD(int, ItemExtent, 0);  // how far beyond the view rows exist, so that keys and pad can move on to the next
  FIELD(int, ColumnNum, 1);
  FIELD(int, ItemWidth, 200);  // width of a grid's columns
  FIELD(int, ColumnMargin, 0);

  template <class T>
  void SetItems(const std::vector<T>& items) {
    Clear();
    for (auto& item : items) items_.push_back({int(items_.size()), item, None});
  }
  void RedrawAll();
  const std::vector<ScrollItem>& GetItems() const { return items_; }
  Vector2 GetItemPosition(int index) const;

  void Created() override;
  void Update() override;

 private:
  void Clear();
  void DeleteRows();
  int GetColumns() const { return std::max(ColumnNum, 1); }
  void UpdateVisibleRows();
  void ShowRow(ScrollItem& item);
  void FitContent();

  std::vector<ScrollItem> items_;
  Ref<IScrollListOwner> listOwner_;
  float cachedContentHeight_ = 0;
};

}  // namespace Kas
