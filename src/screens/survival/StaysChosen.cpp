#include "screens/survival/StaysChosen.h"

#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(StaysChosen);

void StaysChosen::OnSelect() {
  if (EventSystem::IsNavigating()) GetObject().Get<Button>()->Press();
}

/// A finger or mouse above it changes nothing, so that only one looks chosen.
void SetRestingLook(Selectable& control, const std::string& look) {
  if (control.NormalTrigger == look && control.HighlightedTrigger == look) return;
  control.NormalTrigger = control.HighlightedTrigger = look;
  control.RefreshLook(true);
}

}  // namespace Kas
