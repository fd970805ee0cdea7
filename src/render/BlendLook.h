#pragma once

#include "engine/graphics/QuadBatch.h"
#include "protocol/game/SpriteList.h"

namespace Kas {

/// How each of the core's blend modes looks.
struct BlendLook {
  /// What colours a sprite's corners get.
  enum class Paint { Corners, Swapped, First, Inverse, Flicker };

  Kas::Blend Blend = Kas::Blend::Normal;      // of sprites and polygons
  Kas::Blend Billboard = Kas::Blend::Normal;  // they can only be added
  Kas::Tint Tint = Kas::Tint::Multiply;
  Paint Colors = Paint::Corners;

  /// A mode that doesn't exist looks like the first.
  static const BlendLook& Of(Game::CoreBlendMode mode);
};

}  // namespace Kas
