#pragma once

#include <optional>
#include <utility>
#include <vector>

namespace Kas {

/// Places rectangles in rows within a square. The room of a rectangle can be freed and used again.
class ShelfPacker {
 public:
  explicit ShelfPacker(int size) : size_(size) {}
  std::optional<std::pair<int, int>> Allocate(int width, int height);  // the bottom left corner
  void Free(int x, int y, int width);
  bool IsEmpty() const { return shelves_.empty(); }

 private:
  struct Gap {
    int X, Width;
  };
  struct Shelf {
    int Y, Height;
    std::vector<Gap> Gaps;  // from left to right
  };
  int size_;
  std::vector<Shelf> shelves_;  // from bottom to top
};

}  // namespace Kas
