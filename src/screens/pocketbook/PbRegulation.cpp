#include "screens/pocketbook/PbRegulation.h"

#include "core/CoreFrame.h"

namespace Kas {

REGISTER(PbRegulation);

using enum Game::KaCtrl;

BackButtonHandler::Predicate PbRegulation::GetCanClickBackButton() {
  return [](const Game::UpdateFrame& frame) {
    return Ka1State::IsPocketbookOpen(frame) && Ka1State::IsPageSettled(frame);
  };
}

void PbRegulation::OnClickLeftItemButton() { CoreFrame::PushKeyControl(CtrlMenuLeft); }
void PbRegulation::OnClickRightItemButton() { CoreFrame::PushKeyControl(CtrlMenuRight); }

}  // namespace Kas
