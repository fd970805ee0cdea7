#pragma once

#include "engine/ui/Button.h"

namespace Kas {

/// Gives a control that stays chosen, or that only seems to be off, another one's look while nobody presses it:
/// "Highlighted", "Disabled", "Normal", or "Chosen", which keys and pad light up.
void SetRestingLook(Selectable& control, const std::string& look);

}  // namespace Kas
