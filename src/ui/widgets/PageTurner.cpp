#include "ui/widgets/PageTurner.h"

#include "core/CoreFrame.h"
#include "engine/ui/Button.h"
#include "protocol/game/UpdateFrame.h"

namespace Kas {

REGISTER(PageTurner);

void PageTurner::Update() {
  auto& frame = CoreFrame::LastUpdateFrame;
  int end = Way < 0 ? Game::UpdateFrame::FirstPage : Game::UpdateFrame::LastPage;
  GetObject().Get<Button>()->Interactable = !frame || !(frame->PageEnds & end);
}

}  // namespace Kas
