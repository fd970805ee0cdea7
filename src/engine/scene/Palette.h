#pragma once

#include <string_view>

#include "engine/scene/Vector.h"

namespace Kas {

/// Colours as templates, clips and animators write them: "Madder", "Madder/60" for 60 % of it, "#141F45" or
/// "#141F4580". The names stand in colours/LOOK.txt; where both looks have one, the running look's holds.
struct Palette {
  static Color Read(std::string_view text);  // throws when it is none of these
};

}  // namespace Kas
