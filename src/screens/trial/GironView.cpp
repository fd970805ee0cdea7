#include "screens/trial/GironView.h"

#include "core/CoreFrame.h"
#include "core/Requests.h"

namespace Kas {

REGISTER(GironView);

using enum Game::KaCtrl;

void GironView::EnterMode(Mode mode, const Game::UpdateFrame&) {
  HangMenuButton(mode < Mode::ModeGironTalkIn);  // in the later modes people only talk, in a message window
  HideBacklogButton();
  switch (mode) {
    case Mode::ModeNon:
    case Mode::ModeGironIn:
    case Mode::ModeGironBreak:
    case Mode::ModeGironKotodamaHit:
    case Mode::ModeGironTimeout:
    case Mode::ModeGironDead:
      ViewContents->Hide();
      HideMenuButton();
      break;
    case Mode::ModeGironScript:
      ViewContents->Show();
      ShowMenuButton();
      break;
    case Mode::ModeGironTalkIn:
    case Mode::ModeGironTalkScript:
      ViewContents->Hide();
      ShowMenuButton();
      break;
    default:
      break;
  }
}

void GironView::BeforeProcess(const Game::UpdateFrame&) {
  gameViewState_.Active = mode_ >= Mode::ModeGironIn && mode_ <= Mode::ModeGironTalkScript;
}

void GironView::Process(Mode mode, const Game::UpdateFrame& frame) {
  if (mode == Mode::ModeGironTalkScript) ProcessTalk(frame);
  if (mode == Mode::ModeGironScript) ProcessDebate(frame);
  WriteMessage(Game::UpdateSaibanRequest{.SpeakZero = TrialDead, .TimeOver = TrialTimeOver});
}

void GironView::ProcessDebate(const Game::UpdateFrame& frame) {
  bool isMenuOpen = ProcessMenu(frame, false);
  if (!isMenuOpen) ShowMenuButton();
  if (frame.TrialData.IsPelvaro) HideMenuButton();

  constexpr int wholeRack = 8;  // from this mode on, the rack may cover the buttons
  bool isShown = !isMenuOpen && int(frame.Ka1HsTrialBullet.Mode) < wholeRack;
  isShown ? ViewContents->Show() : ViewContents->Hide();
  if (Concentrate->Pushed) CoreFrame::PushKeyControl(CtrlTrialConcentrate);
  if (Skip->Pushed) CoreFrame::PushKeyControl(CtrlTrialSpeedUp);
}

void GironView::ProcessTalk(const Game::UpdateFrame& frame) {
  if (!ProcessMenu(frame, false)) ShowMenuButton();
  frame.PbState.CanOpenLog ? ShowBacklogButton() : HideBacklogButton();
}

}  // namespace Kas
