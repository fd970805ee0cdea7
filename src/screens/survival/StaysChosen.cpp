#include "screens/survival/StaysChosen.h"

#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(StaysChosen);

void StaysChosen::OnSelect() {
  auto& button = *GetObject().Get<Button>();
  bool isChosen = button.NormalTrigger == "Highlighted" || button.NormalTrigger == "Chosen";
  if (EventSystem::IsNavigating() && !isChosen) button.Press();
}

/// Where one stays chosen, a mouse above another one changes nothing, so that only one looks chosen.
void SetRestingLook(Selectable& control, const std::string& look) {
  bool lightsUp = look == "Chosen" || (look == "Normal" && !control.GetObject().Get<StaysChosen>());
  std::string highlighted = lightsUp ? "Highlighted" : look;
  if (control.NormalTrigger == look && control.HighlightedTrigger == highlighted) return;
  control.NormalTrigger = look;
  control.HighlightedTrigger = highlighted;
  control.RefreshLook(true);
}

}  // namespace Kas
