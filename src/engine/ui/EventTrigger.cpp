#include "engine/ui/EventTrigger.h"

#include <stdexcept>

namespace Kas {

REGISTER(EventTrigger);
REGISTER(DragTrigger);

const PointerEvent& EventTrigger::GetEvent() {
  if (!current) throw std::logic_error("no pointer has called this method");
  return *current;
}

void EventTrigger::Fire(const Event& what, const PointerEvent& event) {
  auto* outer = std::exchange(current, &event);
  what.Fire(*this);
  current = outer;
}

}  // namespace Kas
