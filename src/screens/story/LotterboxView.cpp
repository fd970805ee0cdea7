#include "screens/story/LotterboxView.h"

#include "core/CoreFrame.h"

namespace Kas {

REGISTER(LotterboxView);

using enum Game::KaCtrl;

void LotterboxView::Created() {
  BaseGameView::Created();
  for (auto& button : Buttons) button->SetActive(false);
}

void LotterboxView::EnterMode(int mode, const Game::UpdateFrame&) {
  HangMenuButton();
  if (mode == Closed) ViewContents->Hide();
  if (mode == Open)
    for (auto& button : Buttons) button->SetActive(true);
}

void LotterboxView::BeforeProcess(const Game::UpdateFrame&) {
  gameViewState_.Active = mode_ != Closed;
  betPress_.Update(TouchAreaBet->Pushed);
}

void LotterboxView::Process(int mode, const Game::UpdateFrame& frame) {
  if (ProcessMenu(frame, true)) return;
  if (mode != Open) {
    HideMenuButtonImmediately();
    ViewContents->Hide();
    return;
  }
  ShowMenuButton();
  if (betPress_.WasShort() || betPress_.IsLong()) CoreFrame::PushKeyControl(CtrlMenuDown);
}

void LotterboxView::OnButtonPlay() { CoreFrame::PushKeyControl(CtrlMenuEnter); }
void LotterboxView::OnButtonResetClick() { CoreFrame::PushKeyControl(CtrlMenuUp); }
void LotterboxView::OnButtonExitClick() { CoreFrame::PushKeyControl(CtrlLeaveArea); }

}  // namespace Kas
