#pragma once

#include <array>

#include "engine/scene/Vector.h"

namespace Kas {

/// Turns a stick or a direction pad into eight directions. For other screens: nothing here uses it.
class IArrowUpdator {
 public:
  virtual ~IArrowUpdator() = default;
  virtual void Update(Vector2 axis) = 0;  // once at each instant; more often does nothing

  Vector2 Pos, QuickPos, RawPos;  // settled, at once, as it came

 protected:
  bool IsNewInstant();

 private:
  double lastUpdated_ = -1;
};

/// A straight direction counts once it has been held for some samples, so that diagonals aren't missed.
class ArrowPadUpdator : public IArrowUpdator {
 public:
  void Update(Vector2 axis) override;

 private:
  std::array<Vector2, 8> history_{};  // the newest first
};

class ArrowStickUpdator : public IArrowUpdator {
 public:
  void Update(Vector2 axis) override;
};

}  // namespace Kas
