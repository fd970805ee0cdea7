#pragma once

#include "engine/graphics/Sprite.h"

namespace Kas::AppUtil {

/// A picture from the content, PNG or JPEG. Throws if there is no such file.
Texture LoadImage(const std::string& path);
inline Sprite LoadImageAsSprite(const std::string& path) { return Sprite::Of(LoadImage(path)); }

}  // namespace Kas::AppUtil
