#include "engine/ui/CanvasGroup.h"

namespace Kas {

REGISTER(CanvasGroup);
REGISTER(Canvas);
REGISTER(Mask);

bool CanvasGroup::IsInteractable(const Object& object) {
  for (auto at = object.GetAbove<CanvasGroup>(); at;) {
    if (!at->Interactable) return false;
    auto parent = at->GetObject().GetParent();
    at = parent ? parent->GetAbove<CanvasGroup>() : None;
  }
  return true;
}

}  // namespace Kas
