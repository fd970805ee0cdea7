#include "engine/ui/Layout.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Scene.h"

namespace Kas {

REGISTER(Layout);
REGISTER(FitText);

// ---- when layouts are applied

const bool Arranger::isAdded = Scene::AddCallback(Phase::Layout, ApplyAll);

void Arranger::Enabled() {
  depth_ = 0;
  for (auto ancestor = GetObject().GetParent(); ancestor; ancestor = ancestor->GetParent()) ++depth_;
  all.insert(std::upper_bound(all.begin(), all.end(), this, [](auto* a, auto* b) { return a->depth_ > b->depth_; }),
             this);
}
void Arranger::Disabled() { std::erase(all, this); }

void Arranger::ApplyAll(double) {
  for (size_t i = 0; i < all.size(); ++i) Scene::Guard(*all[i], "Apply", [&] { all[i]->Apply(); });
}

// ---- where children are placed

Vector2 Layout::GetItemSize(const Rect& item) const {
  if (Type == LayoutType::Grid) return Cell;
  return {item.Size.X * item.Scale.X, item.Size.Y * item.Scale.Y};
}

void Layout::Apply() {
  items_.clear();
  for (auto& child : GetObject().GetChildren())
    if (auto item = child->IsActive() && !child->IsDestroyed() ? child->Get<Rect>() : None) items_.push_back(&*item);

  size_t columns = Type == LayoutType::Row      ? items_.size()
                   : Type == LayoutType::Column ? 1
                                                : size_t(std::max(Columns, 1));
  Vector2 contentSize;
  for (size_t first = 0; first < items_.size(); first += columns) {  // line by line
    Vector2 line{-Gap, 0};
    for (size_t i = first; i < std::min(first + columns, items_.size()); ++i) {
      auto size = GetItemSize(*items_[i]);
      line = {line.X + Gap + size.X, std::max(line.Y, size.Y)};
    }
    contentSize = {std::max(contentSize.X, line.X), contentSize.Y + line.Y + (first > 0 ? Gap : 0)};
  }
  auto& rect = GetRect();
  if (FitsWidth) rect.SetFullWidth(contentSize.X + 2 * Margin.X);
  if (FitsHeight) rect.SetFullHeight(contentSize.Y + 2 * Margin.Y);
  auto room = rect.GetFullSize() - Margin * 2;
  float gap = Gap;
  if (ShrinksGap && Type == LayoutType::Column && contentSize.Y > room.Y && items_.size() > 1) {
    gap -= (contentSize.Y - room.Y) / float(items_.size() - 1);
    contentSize.Y = room.Y;
  }

  Vector2 start{Margin.X + (room.X - contentSize.X) * Align.X, Margin.Y + (room.Y - contentSize.Y) * (1 - Align.Y)};
  auto pen = start;
  for (size_t i = 0; i < items_.size(); ++i) {
    auto& item = *items_[i];
    if (Type == LayoutType::Grid) item.Size = Cell;
    if (StretchesItems && Type == LayoutType::Column) item.Size.X = room.X;
    if (StretchesItems && Type == LayoutType::Row) item.Size.Y = room.Y;
    auto size = GetItemSize(item), corner = pen;
    if (Type == LayoutType::Row) corner.Y = Margin.Y + (room.Y - size.Y) * (1 - Align.Y);
    if (Type == LayoutType::Column) corner.X = Margin.X + (room.X - size.X) * Align.X;
    item.AnchorMin = item.AnchorMax = {0, 1};
    item.Position = {corner.X + size.X * item.Pivot.X, -corner.Y - size.Y * (1 - item.Pivot.Y)};
    pen.X += size.X + Gap;
    if ((i + 1) % columns == 0) pen = {start.X, pen.Y + size.Y + gap};
  }
}

void FitText::Apply() {
  auto fit = [&](float text, float margin, float min) {
    return std::max(min, std::ceil((text + margin) / Step) * Step);
  };
  if (FitsWidth) GetRect().SetFullWidth(fit(Text->GetPreferredWidth(), Margin.X, MinSize.X));
  if (FitsHeight) GetRect().SetFullHeight(fit(Text->GetPreferredHeight(), Margin.Y, MinSize.Y));
}

}  // namespace Kas
