#include "ui/Page.h"

#include "engine/animation/UIPlayable.h"
#include "engine/async/Promise.h"

namespace Kas {

REGISTER(EmptyPage);

Task Page::OnLoadPage(Option) { co_await NextFrame(); }

Task Page::OnDeactivatePage() { return GetObject().Get<UIPlayable>() ? PlayClose() : Task(); }

/// Plays "Close" and waits for its end. Also ends when the page is deactivated or plays something else.
Task Page::PlayClose() {
  auto playable = GetObject().Get<UIPlayable>();
  Promise<> closed;
  playable->Play("Close", [closed] { closed.Resolve(); });
  while (closed.IsPending() && playable && playable->GetCurrentStateName() == "Close") co_await NextFrame();
}

}  // namespace Kas
