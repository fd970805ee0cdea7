#include "ui/widgets/PageTurner.h"

#include "core/CoreFrame.h"
#include "engine/ui/Button.h"
#include "protocol/game/UpdateFrame.h"

namespace Kas {

REGISTER(PageTurner);

bool PageTurner::IsEnd(int way) {
  auto& frame = CoreFrame::LastUpdateFrame;
  return frame && frame->PageEnds & (way < 0 ? Game::UpdateFrame::FirstPage : Game::UpdateFrame::LastPage);
}

void PageTurner::Update() { GetObject().Get<Button>()->Interactable = !IsEnd(Way); }

}  // namespace Kas
