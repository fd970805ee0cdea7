#include "engine/graphics/ShelfPacker.h"

#include <algorithm>

namespace Kas {

std::optional<std::pair<int, int>> ShelfPacker::Allocate(int width, int height) {
  if (width > size_ || height > size_) return std::nullopt;
  Shelf* best = nullptr;
  for (auto& shelf : shelves_) {
    // A much higher shelf would waste the room above.
    if (shelf.Height < height || shelf.Height > height * 2 || (best && best->Height <= shelf.Height)) continue;
    if (std::any_of(shelf.Gaps.begin(), shelf.Gaps.end(), [&](Gap& gap) { return gap.Width >= width; })) best = &shelf;
  }
  if (!best) {
    int y = shelves_.empty() ? 0 : shelves_.back().Y + shelves_.back().Height;
    int rounded = std::min((height + 7) / 8 * 8, size_ - y);
    if (rounded < height) return std::nullopt;
    best = &shelves_.emplace_back(Shelf{y, rounded, {{0, size_}}});
  }
  auto gap = std::find_if(best->Gaps.begin(), best->Gaps.end(), [&](Gap& each) { return each.Width >= width; });
  std::pair corner(gap->X, best->Y);
  gap->X += width;
  gap->Width -= width;
  if (!gap->Width) best->Gaps.erase(gap);
  return corner;
}

void ShelfPacker::Free(int x, int y, int width) {
  auto shelf = std::find_if(shelves_.begin(), shelves_.end(), [&](Shelf& each) { return each.Y == y; });
  if (shelf == shelves_.end()) return;
  auto& gaps = shelf->Gaps;
  auto next = std::find_if(gaps.begin(), gaps.end(), [&](Gap& gap) { return gap.X > x; });
  next = gaps.insert(next, {x, width});
  if (next + 1 != gaps.end() && next->X + next->Width == next[1].X) {
    next->Width += next[1].Width;
    gaps.erase(next + 1);
  }
  if (next != gaps.begin() && next[-1].X + next[-1].Width == next->X) {
    next[-1].Width += next->Width;
    gaps.erase(next);
  }
  auto isFree = [&](const Shelf& each) { return each.Gaps.size() == 1 && each.Gaps[0].Width == size_; };
  while (!shelves_.empty() && isFree(shelves_.back())) shelves_.pop_back();
}

}  // namespace Kas
