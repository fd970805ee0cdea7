#include "screens/trial/Ka2Anagram2View.h"

#include <cmath>

#include "core/CoreFrame.h"

namespace Kas {

REGISTER(Ka2Anagram2View);

using enum Game::KaCtrl;

void Ka2Anagram2View::EnterMode(Mode mode, const Game::UpdateFrame&) {
  HangMenuButton();
  gameViewState_.AppBrowserState.StartOpensMenu = true;  // the usual one gives a hint
  bool isRunning = mode > Mode::ModeAnagram2In && mode <= Mode::ModeAnagram2Max;
  if (!isRunning) {  // each game begins without them
    gameViewState_.AppBrowserState.ShowCurtain = false;
    isHinted_ = false;
    Hint->SetQuietly(false);
  }
  if (mode == Mode::ModeAnagram2Game) ViewContents->Show();
  if (mode >= Mode::ModeAnagram2Timeout && mode <= Mode::ModeAnagram2Clear) ViewContents->Hide();
}

void Ka2Anagram2View::BeforeProcess(const Game::UpdateFrame&) {
  gameViewState_.Active = mode_ >= Mode::ModeAnagram2In && mode_ <= Mode::ModeAnagram2Max;
  if (!gameViewState_.Active) ViewContents->Hide();  // the core may leave it without an end
}

void Ka2Anagram2View::Process(Mode mode, const Game::UpdateFrame& frame) {
  constexpr int isBuilt = 11, menuOpen = 2;
  auto& curtain = gameViewState_.AppBrowserState.ShowCurtain;
  if (mode == Mode::ModeAnagram2In && frame.Ka2HsTrial.Proc == isBuilt) curtain = true;
  if (mode != Mode::ModeAnagram2Game) return;
  FollowHint();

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

/// The core only hears that it changes, by the button or by the key.
void Ka2Anagram2View::FollowHint() {
  bool isPressed = CoreFrame::IsPressed(CtrlReload);
  if (!std::exchange(isHintPressed_, isPressed) && isPressed) isHinted_ = !isHinted_;
  Hint->SetQuietly(isHinted_);
}

void Ka2Anagram2View::OnButtonHintClick() { CoreFrame::PushKeyControl(CtrlReload); }

}  // namespace Kas
