#pragma once

#include "engine/ui/Button.h"

namespace Kas {

/// Sets how a control looks while it isn't pressed: "Highlighted", "Disabled", "Normal" or "Chosen". A chosen control
/// still lights up when keys or pad reach it. For controls that stay selected, or that look disabled but still react.
void SetRestingLook(Selectable& control, const std::string& look);

}  // namespace Kas
