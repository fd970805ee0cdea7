#pragma once

#include "engine/graphics/Texture.h"

namespace Kas {

/// Changes what is already drawn in the current viewport.
namespace PictureEffect {

/// Each colour becomes colour x factor + addition.
void Tint(const Color& factor, const Color& addition);

/// Adds a texture's colours, multiplied by the amount, to the whole viewport. Amounts below 0 subtract them.
void Add(const Texture& texture, const Color& amount);

/// Draws a texture over the whole viewport. Where it is transparent, the picture behind it stays visible.
void Cover(const Texture& texture);

}  // namespace PictureEffect

}  // namespace Kas
