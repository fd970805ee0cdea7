#pragma once

#include <vector>

#include "protocol/game/Geometry.h"
#include "ui/widgets/PoolBehaviour.h"

namespace Kas {

/// What a finger brushes away in a debate: a stroke from where it was in the last frame to where it is now.
class SilencerStroke : public Component {
 public:
  static constexpr double Seconds = 0.4;  // for which it is seen

  /// Shows it, and gives its points, some 8 units apart, as the core counts.
  std::vector<Game::KasVector2> Draw(Vector2 start, Vector2 end);

 private:
  void Show(Vector2 start, Vector2 end);
};

}  // namespace Kas
