#include "ui/Page.h"

#include "engine/animation/UIPlayable.h"
#include "engine/async/Promise.h"

namespace Kas {

REGISTER(EmptyPage);

Task Page::OnLoadPage(Option) { co_await NextFrame(); }

Task Page::OnDeactivatePage() { return GetObject().Get<UIPlayable>() ? PlayClose() : Task(); }

Task Page::PlayClose() {
  Promise<> closed;
  GetObject().Get<UIPlayable>()->Play("Close", [closed] { closed.Resolve(); });
  co_await AsWait(closed);
}

}  // namespace Kas
