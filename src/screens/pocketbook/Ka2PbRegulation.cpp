#include "screens/pocketbook/Ka2PbRegulation.h"

#include "core/CoreFrame.h"

namespace Kas {

REGISTER(Ka2PbRegulation);

using enum Game::KaCtrl;

void Ka2PbRegulation::Enabled() {
  Ka2PocketbookViewChild::Enabled();
  pause_.Begin();
}

Ka2PbRegulation::Mode Ka2PbRegulation::GetMode(const Game::UpdateFrame& frame) {
  return Mode(Ka2State::GetPageMode(frame, GameKa2::Ka2PocketBook::Mode::EPocketBookMenuRegulations));
}

BackButtonHandler::Predicate Ka2PbRegulation::GetCanClickBackButton() {
  return [this](const Game::UpdateFrame& frame) { return GetMode(frame) == Mode::EPbRegulationsStateMain; };
}
void Ka2PbRegulation::OnBackClick() {
  if (pause_.IsOver()) CoreFrame::PushKeyControl(CtrlMenuBack);
}

void Ka2PbRegulation::EnterMode(Mode mode, const Game::UpdateFrame&) {
  if (mode == Mode::EPbRegulationsStateFrameOut) Run(HideNextFrame());
}

void Ka2PbRegulation::OnClickLeftItemButton() { CoreFrame::PushKeyControl(CtrlMenuLeft); }
void Ka2PbRegulation::OnClickRightItemButton() { CoreFrame::PushKeyControl(CtrlMenuRight); }

}  // namespace Kas
