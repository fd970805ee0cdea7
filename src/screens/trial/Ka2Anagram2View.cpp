#include "screens/trial/Ka2Anagram2View.h"

#include <cmath>

#include "core/CoreFrame.h"

namespace Kas {

REGISTER(Ka2Anagram2View);

using enum Game::KaCtrl;

void Ka2Anagram2View::EnterMode(Mode mode, const Game::UpdateFrame&) {
  HangMenuButton();
  gameViewState_.AppBrowserState.StartOpensMenu = true;  // the usual button gives a hint here
  bool isRunning = mode > Mode::ModeAnagram2In && mode <= Mode::ModeAnagram2Max;
  if (!isRunning) {  // each game begins without curtain and hint
    gameViewState_.AppBrowserState.ShowCurtain = false;
    isHinted_ = false;
    Hint->SetQuietly(false);
  }
  if (mode == Mode::ModeAnagram2Game) ViewContents->Show();
  if (mode >= Mode::ModeAnagram2Timeout && mode <= Mode::ModeAnagram2Clear) ViewContents->Hide();
}

void Ka2Anagram2View::BeforeProcess(const Game::UpdateFrame&) {
  gameViewState_.Active = mode_ >= Mode::ModeAnagram2In && mode_ <= Mode::ModeAnagram2Max;
  if (!gameViewState_.Active) ViewContents->Hide();  // the core may leave the game in any mode
}

void Ka2Anagram2View::Process(Mode mode, const Game::UpdateFrame& frame) {
  constexpr int built = 11, menuOpen = 2;
  auto& curtain = gameViewState_.AppBrowserState.ShowCurtain;
  if (mode == Mode::ModeAnagram2In && frame.Ka2HsTrial.Proc == built) curtain = true;
  if (mode != Mode::ModeAnagram2Game) return;
  UpdateHint();

  bool isCovered = int(frame.Ka2Help.Mode) > 0 || int(frame.ScriptCtr.Ka2MenuState) == menuOpen;
  curtain = !isCovered;
  isCovered ? ViewContents->Hide() : ViewContents->Show();
  if (Concentrate->Pushed) CoreFrame::PushKeyControl(CtrlTrialConcentrate);
  if (Skip->Pushed) CoreFrame::PushKeyControl(CtrlTrialSpeedUp);

  TouchArea->AimByMouse();
  constexpr float halfHeight = 540;
  auto position = TouchArea->CurrentPosition;
  if (!TouchArea->Pushed || std::abs(position.Y) > halfHeight) return;
  CoreFrame::SendClickPosition(position.X, position.Y, true);
  CoreFrame::PushKeyControl(CtrlTrialShootSilent);
}

/// Keeps track of whether the hint is shown. The core is only notified when a button or key switches it.
void Ka2Anagram2View::UpdateHint() {
  bool isPressed = CoreFrame::IsPressed(CtrlReload);
  if (!std::exchange(isHintPressed_, isPressed) && isPressed) isHinted_ = !isHinted_;
  Hint->SetQuietly(isHinted_);
}

void Ka2Anagram2View::OnButtonHintClick() { CoreFrame::PushKeyControl(CtrlReload); }

}  // namespace Kas
