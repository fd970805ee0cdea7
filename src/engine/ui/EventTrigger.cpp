#include "engine/ui/EventTrigger.h"

namespace Kas {

REGISTER(EventTrigger);
REGISTER(DragTrigger);

void EventTrigger::Fire(const Event& what, const PointerEvent& event) {
  auto* outer = std::exchange(current, &event);
  what.Fire(*this);
  current = outer;
}

}  // namespace Kas
