#include "screens/trial/GironView.h"

#include "core/CoreFrame.h"
#include "core/Requests.h"

namespace Kas {

REGISTER(GironView);

using enum Game::KaCtrl;

void GironView::EnterMode(Mode mode, const Game::UpdateFrame&) {
  HangMenuButton(mode < Mode::ModeGironTalkIn);  // those who only talk have a speech window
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
  if (mode == Mode::ModeGironTalkScript) Talk(frame);
  if (mode == Mode::ModeGironScript) Debate(frame);
  WriteMessage(Game::UpdateSaibanRequest{.SpeakZero = TrialDead, .TimeOver = TrialTimeOver});
}

void GironView::Debate(const Game::UpdateFrame& frame) {
  bool isMenuOpen = ProcessMenu(frame, false);
  if (!isMenuOpen) ShowMenuButton();
  if (frame.TrialData.IsPelvaro) HideMenuButton();

  constexpr int wholeRack = 8;  // from here on its rows may reach as far as the keys
  bool isShown = !isMenuOpen && int(frame.Ka1HsTrialBullet.Mode) < wholeRack;
  isShown ? ViewContents->Show() : ViewContents->Hide();
  if (Concentrate->Pushed) CoreFrame::PushKeyControl(CtrlTrialConcentrate);
  if (Skip->Pushed) CoreFrame::PushKeyControl(CtrlTrialSpeedUp);
}

void GironView::Talk(const Game::UpdateFrame& frame) {
  if (!ProcessMenu(frame, false)) ShowMenuButton();
  frame.PbState.CanOpenLog ? ShowBacklogButton() : HideBacklogButton();
}

}  // namespace Kas
