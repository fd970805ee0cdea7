#include "screens/trial/Ka2GironView.h"

#include "core/CoreFrame.h"
#include "ui/FrameState.h"

namespace Kas {

REGISTER(Ka2GironView);

using enum Game::KaCtrl;
using Rack = enum GameKa2::Ka2HsTrialBullet::Mode;

void Ka2GironView::EnterMode(Mode mode, const Game::UpdateFrame&) {
  HangMenuButton(mode < Mode::ModeGironTalkIn);  // in the later modes people only talk, in a message window
  bool isTalk = mode == Mode::ModeGironTalkscript;
  isTalk ? ShowMenuButton() : HideMenuButton();
  isTalk ? ShowBacklogButton() : HideBacklogButton();
  mode == Mode::ModeGironScript ? ViewContents->Show() : ViewContents->Hide();
}

void Ka2GironView::BeforeProcess(const Game::UpdateFrame& frame) { gameViewState_.Active = Ka2State::IsDebate(frame); }

void Ka2GironView::Process(Mode mode, const Game::UpdateFrame& frame) {
  if (mode == Mode::ModeGironTalkscript) {
    if (ProcessMenu(frame, false)) return HideBacklogButton();
    ShowMenuButton();
    ShowBacklogButton();
  }
  if (mode != Mode::ModeGironScript) return;
  ShowButtons(frame);
  if (Concentrate->Pushed) CoreFrame::PushKeyControl(CtrlTrialConcentrate);
  if (Skip->Pushed) CoreFrame::PushKeyControl(CtrlTrialSpeedUp);
}

/// Shows or hides the buttons. They stay as they are while a ticket flies or is exchanged.
void Ka2GironView::ShowButtons(const Game::UpdateFrame& frame) {
  auto rack = frame.Ka2HsTrialBullet.Mode;
  if (rack == Rack::ModeLargeChange) {
    ViewContents->Hide();
    HideMenuButton();
  }
  if (rack != Rack::ModeDisp && rack != Rack::ModeLastDisp) return;
  if (!ProcessMenu(frame, false)) ShowMenuButton();
  if (frame.Ka2HsTrial.IsPelvaro) HideMenuButton();
  bool isCovered = int(frame.Ka2Help.Mode) > 0 || frame.IsMenuOpend;
  isCovered ? ViewContents->Hide() : ViewContents->Show();
}

}  // namespace Kas
