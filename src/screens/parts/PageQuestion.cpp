#include "screens/parts/PageQuestion.h"

#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(PageQuestion);

void PageQuestion::Enabled() {
  EventSystem::Highlight(SafeAnswer->GetObject());
  if (ScreenLocker::HasInstance()) backKey_ = ScreenLocker::PushBackKeyHandler([this] { SafeAnswer->Press(); });
}

void PageQuestion::Disabled() {
  if (ScreenLocker::HasInstance()) ScreenLocker::PopBackKeyHandler(backKey_);
}

}  // namespace Kas
