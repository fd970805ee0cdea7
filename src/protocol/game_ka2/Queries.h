#pragma once

#include "protocol/Message.h"
#include "protocol/game/Geometry.h"

namespace Kas::GameKa2 {

/// The characters whose models glitch.
struct Ka2CharaModelInfo : Message<Ka2CharaModelInfo> {
  WIRE(1, std::vector<bool>, BugFlag);
};

/// Whether earlier sprites stay on the screen in frames for which the core sends none.
struct Ka2PauseSpriteRelease : Message<Ka2PauseSpriteRelease> {
  WIRE(1, int32_t, ReleaseFlag);
};

/// Asks for the colour of a texture's pixel.
struct Ka2SpotGetColor : Message<Ka2SpotGetColor> {
  WIRE(1, int32_t, TexNo);
  WIRE(2, int32_t, X);
  WIRE(3, int32_t, Y);
};

struct Ka2SpotGetColorResult : Message<Ka2SpotGetColorResult> {
  WIRE(1, Game::KasColor, Color);
};

/// Asks what lies under a point, by its colour in a hidden picture.
struct GetOffscreenColor : Message<GetOffscreenColor> {
  WIRE(1, int32_t, X);
  WIRE(2, int32_t, Y);
  WIRE(3, int32_t, Type);
};

struct GetOffscreenColorResult : Message<GetOffscreenColorResult> {
  WIRE(1, int32_t, Color);
};

}  // namespace Kas::GameKa2
