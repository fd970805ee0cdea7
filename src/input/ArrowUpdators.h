#pragma once

#include <array>

#include "engine/scene/Vector.h"

namespace Kas {

/// Turns the position of a stick or D-pad into one of eight directions. Kept for other content; nothing here uses it.
class IArrowUpdator {
 public:
  virtual ~IArrowUpdator() = default;
  virtual void Update(Vector2 axis) = 0;  // call it once a frame; further calls in the same frame do nothing

  Vector2 Pos, QuickPos, RawPos;  // the direction once it is steady, the direction at once, the plain input

 protected:
  bool IsNewFrame();

 private:
  double lastUpdated_ = -1;
};

/// Reads a D-pad. A straight direction counts only after it has been held for some frames, since it may just be the
/// first half of a diagonal.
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
