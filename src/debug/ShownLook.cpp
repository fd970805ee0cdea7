#include "debug/ShownLook.h"

namespace Kas {

REGISTER(ShownLook);

void ShownLook::Start() {
  static constexpr const char* triggers[] = {"Normal", "Highlighted", "Pressed"};
  if (Look == Kas::Look::Disabled) GetObject().Get<Selectable>()->Interactable = false;
  else GetObject().Get<Animator>()->SetTrigger(triggers[size_t(Look)]);
}

}  // namespace Kas
