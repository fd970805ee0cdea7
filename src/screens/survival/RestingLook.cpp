#include "screens/survival/RestingLook.h"

#include "ui/widgets/StaysChosen.h"

namespace Kas {

/// If one control stays selected, the others don't light up under the mouse, so that only one looks selected.
void SetRestingLook(Selectable& control, const std::string& look) {
  auto row = control.GetObject().Get<StaysChosen>();
  if (row) row->Mark->SetActive(look == "Chosen" || look == "Highlighted");
  bool lightsUp = look == "Chosen" || (look == "Normal" && !row);
  std::string highlighted = lightsUp ? "Highlighted" : look;
  if (control.NormalTrigger == look && control.HighlightedTrigger == highlighted) return;
  control.NormalTrigger = look;
  control.HighlightedTrigger = highlighted;
  control.RefreshLook(true);
}

}  // namespace Kas
