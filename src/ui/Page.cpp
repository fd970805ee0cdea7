#include "ui/Page.h"

namespace Kas {

REGISTER(EmptyPage);

Task Page::OnLoadPage(Option) { co_await NextFrame(); }

}  // namespace Kas
