#pragma once

#include "engine/graphics/RenderTarget.h"
#include "engine/graphics/Sprite.h"

namespace Kas {

/// The small picture of a save: what the screen showed, with the title's logo over it.
std::shared_ptr<RenderTarget> DrawThumbnail(const Texture& capture, const Sprite* logo);
/// The same as a PNG file.
std::string MakeThumbnail(const Texture& capture, const Sprite* logo);

/// The part of a logo picture that is stretched over a thumbnail of this size, in units from its bottom left corner.
Rectangle GetLogoCut(int width, int height);

}  // namespace Kas
