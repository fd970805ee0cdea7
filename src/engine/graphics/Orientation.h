#pragma once

#include <string_view>

#include "engine/graphics/Pixels.h"

namespace Kas {

/// Cameras and phones write what they see, and beside it how they were held: 1 (upright) to 8, as EXIF counts.
struct Orientation {
  static int Read(std::string_view exif);  // the marker in a JPEG; 1 where it tells nothing
  static void Turn(Pixels& pixels, int orientation);
};

}  // namespace Kas
