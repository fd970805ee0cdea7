#include "screens/pocketbook/BookQuestion.h"

#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(BookQuestion);

void BookQuestion::Enabled() {
  EventSystem::Highlight(SafeAnswer->GetObject());
  if (ScreenLocker::HasInstance()) back_ = ScreenLocker::PushBackKeyHandler([this] { SafeAnswer->Press(); });
}

void BookQuestion::Disabled() {
  if (ScreenLocker::HasInstance()) ScreenLocker::PopBackKeyHandler(back_);
}

}  // namespace Kas
