#include "engine/ui/EventTrigger.h"

#include <stdexcept>

namespace Kas {

REGISTER(EventTrigger);
REGISTER(DragTrigger);

const PointerEvent& EventTrigger::GetEvent() {
  if (!current) throw std::logic_error("no pointer has called this method");
  return *current;
}

/// As with all controls, only the mouse's left button counts.
void EventTrigger::Fire(const Event& event, const PointerEvent& pointerEvent) {
  if (pointerEvent.Button != PointerButton::Left) return;
  auto* outer = std::exchange(current, &pointerEvent);
  event.Fire(*this);
  current = outer;
}

}  // namespace Kas
