#pragma once

#include "engine/graphics/RenderTarget.h"
#include "engine/graphics/Sprite.h"

namespace Kas {

/// Draws the small picture of a save: what the screen showed, with the title's logo over it.
std::shared_ptr<RenderTarget> DrawThumbnail(const Texture& capture, const Sprite* logo);
/// Draws the same picture, and returns it as a PNG file.
std::string MakeThumbnail(const Texture& capture, const Sprite* logo);

/// Returns the part of a logo picture that is stretched over a thumbnail of this size, in the logo's units from its
/// bottom left corner.
Rectangle GetLogoCrop(int width, int height);

}  // namespace Kas
