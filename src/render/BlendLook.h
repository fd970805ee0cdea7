#pragma once

#include "engine/graphics/QuadBatch.h"
#include "protocol/game/SpriteList.h"

namespace Kas {

/// The appearance of one of the core's blend modes.
struct BlendLook {
  /// The colours for a sprite's corners.
  enum class Paint { Corners, Swapped, First, Inverse, Flicker };

  Kas::Blend Blend = Kas::Blend::Normal;      // of sprites and polygons
  Kas::Blend Billboard = Kas::Blend::Normal;  // of billboards, which support only Normal and Add
  Kas::Tint Tint = Kas::Tint::Multiply;
  Paint Colors = Paint::Corners;

  /// Returns the look of a mode. Unknown modes look like the first one.
  static const BlendLook& Of(Game::CoreBlendMode mode);
};

}  // namespace Kas
