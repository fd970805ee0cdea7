#pragma once

#include "standin/Session.h"

namespace Kas::Standin {

/// Where the player points in a picture: with a finger, or by moving a mark where no screens take touches.
class Aim {
 public:
  explicit Aim(Session& session) : session_(session) {}

  Place At{960, 540};
  void Follow();  // once for each frame
  /// A finger that comes down, or the button.
  bool IsPressed() const;
  void Draw(Canvas& canvas, Pictures& pictures, int order) const;

 private:
  Session& session_;
};

}  // namespace Kas::Standin
