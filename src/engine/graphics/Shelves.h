#pragma once

#include <optional>
#include <utility>
#include <vector>

namespace Kas {

/// Finds room for rectangles in a square, in rows of equal height, and takes it back.
class Shelves {
 public:
  explicit Shelves(int size) : size_(size) {}
  std::optional<std::pair<int, int>> Take(int width, int height);  // the lower left corner
  void Give(int x, int y, int width);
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
