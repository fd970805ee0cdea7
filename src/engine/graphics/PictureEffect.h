#pragma once

#include "engine/graphics/Texture.h"

namespace Kas {

/// Changes what is already drawn in the current viewport.
namespace PictureEffect {

/// Each colour becomes colour x factor + addition.
void Tint(const Color& factor, const Color& addition);

/// Draws a texture over all of it: its colours, multiplied, are added, or taken away below 0.
void Add(const Texture& texture, const Color& amount);

/// Lays a texture over all of it; what is see-through in it shows what was there.
void Cover(const Texture& texture);

}  // namespace PictureEffect

}  // namespace Kas
