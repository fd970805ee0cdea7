#pragma once

#include "engine/ui/Button.h"

namespace Kas {

/// For rows and tiles of which one stays chosen: keys and pad choose what they reach, as a tap does. A press on what is
/// chosen already is a click as well, so that it can do what the page offers.
class StaysChosen : public Component, public ISelect {
 public:
  void OnSelect() override;
};

/// Gives a control that stays chosen, or that only seems to be off, another one's look while nobody presses it:
/// "Highlighted", "Disabled", "Normal", or "Chosen", which keys and pad light up.
void SetRestingLook(Selectable& control, const std::string& look);

}  // namespace Kas
