#pragma once

#include <string_view>

#include "engine/scene/Vector.h"

namespace Kas {

/// Reads colours as templates, clips and animators write them: "Madder", "Madder/60" for 60 % of its opacity, "#141F45"
/// or "#141F4580". The names are defined in colours/LOOK.txt; those of the current look come first.
struct Palette {
  static Color Read(std::string_view text);  // throws if it is none of these
};

}  // namespace Kas
