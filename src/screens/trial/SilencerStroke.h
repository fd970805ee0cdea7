#pragma once

#include <vector>

#include "protocol/game/Geometry.h"
#include "ui/widgets/PoolBehaviour.h"

namespace Kas {

/// The stroke of a finger that wipes away chatter in a debate, from its place in the last frame to where it is now.
class SilencerStroke : public Component {
 public:
  static constexpr double Seconds = 0.4;  // how long it is seen

  /// Shows the stroke. Returns a point for about every 8 units of it, in the core's coordinates.
  std::vector<Game::KasVector2> Draw(Vector2 start, Vector2 end);

 private:
  void Show(Vector2 start, Vector2 end);
};

}  // namespace Kas
