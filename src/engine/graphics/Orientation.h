#pragma once

#include <string_view>

#include "engine/graphics/Pixels.h"

namespace Kas {

/// The orientation of the camera that took a picture, as EXIF records it: from 1 (upright) to 8.
struct Orientation {
  static int Read(std::string_view exif);                    // the data of a JPEG's marker; 1 if it has no orientation
  static void MakeUpright(Pixels& pixels, int orientation);  // makes the picture upright; may also mirror it
};

}  // namespace Kas
