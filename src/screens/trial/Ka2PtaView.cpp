#include "screens/trial/Ka2PtaView.h"

namespace Kas {

REGISTER(Ka2PtaView);

using enum Game::KaCtrl;

void Ka2PtaView::EnterMode(Mode mode, const Game::UpdateFrame& frame) {
  bool isGame = mode == Mode::ModeMtb2Game, isLast = mode == Mode::ModeMtb2Last;
  HangMenuButton();
  if (!isGame && !isLast) return;
  ViewContents->Show();
  GameModeUi->SetActive(isGame);
  LastModeUi->SetActive(isLast);
  if (isGame) Fever->SetActive(frame.Ka2HsTrial.MtbFever);
}

void Ka2PtaView::ExitMode(Mode mode, const Game::UpdateFrame&) {
  if (mode == Mode::ModeMtb2Game) HideMenuButton();
  ViewContents->Hide();
}

void Ka2PtaView::BeforeProcess(const Game::UpdateFrame&) {
  gameViewState_.Active = mode_ >= Mode::ModeMtb2In && mode_ <= Mode::ModeMtb2Max;
}

/// Bells react when the finger goes down, arrows to a complete tap.
void Ka2PtaView::Process(Mode mode, const Game::UpdateFrame& frame) {
  if (mode == Mode::ModeMtb2Last) PressArrow();
  if (mode != Mode::ModeMtb2Game) return;
  if (!ProcessMenu(frame, true)) ShowMenuButton();
  if (TouchHandler->IsPushed) CoreFrame::PushKeyControl(CtrlShoot);
  if (ShootHundler->IsPushed) CoreFrame::PushKeyControl(CtrlTriangle);
  if (FeverHundler->IsPushed) CoreFrame::PushKeyControl(CtrlTrialConcentrate);
}

void Ka2PtaView::PressArrow() {
  if (UpButtonHundler->IsTaped) CoreFrame::PushKeyControl(CtrlPtaUp);
  else if (DownButtonHundler->IsTaped) CoreFrame::PushKeyControl(CtrlPtaDown);
  else if (LeftButtonHundler->IsTaped) CoreFrame::PushKeyControl(CtrlPtaLeft);
  else if (RightButtonHundler->IsTaped) CoreFrame::PushKeyControl(CtrlPtaRight);
}

}  // namespace Kas
