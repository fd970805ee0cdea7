#include "engine/ui/CanvasGroup.h"

namespace Kas {

REGISTER(CanvasGroup);
REGISTER(Canvas);
REGISTER(Mask);

bool CanvasGroup::IsInteractable(const Object& object) {
  for (auto group = object.GetInParent<CanvasGroup>(); group;) {
    if (!group->Interactable) return false;
    auto parent = group->GetObject().GetParent();
    group = parent ? parent->GetInParent<CanvasGroup>() : None;
  }
  return true;
}

}  // namespace Kas
