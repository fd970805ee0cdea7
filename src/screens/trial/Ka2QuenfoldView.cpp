#include "screens/trial/Ka2QuenfoldView.h"

#include <cmath>

#include "core/AppUtil.h"
#include "core/Requests.h"

namespace Kas {

REGISTER(Ka2QuenfoldView);

using enum Game::KaCtrl;

int Ka2QuenfoldView::GetMode(const Game::UpdateFrame& frame) {
  auto& game = frame.Ka2Quenfold;
  return game.Active && game.IsPause ? int(Paused) : game.Mode;
}

void Ka2QuenfoldView::EnterMode(int mode, const Game::UpdateFrame&) {
  Screen->GetObject().SetActive(mode == FirstPlay || mode == SecondPlay || mode == Paused || mode == Reading);
}

void Ka2QuenfoldView::BeforeProcess(const Game::UpdateFrame& frame) {
  gameViewState_.Active = frame.Ka2Quenfold.Active && mode_ > 0;
  HideMenuButton();
  HideBacklogButton();
  gameViewState_.AppBrowserState.ShowBackButton = nullptr;
}

void Ka2QuenfoldView::Process(int mode, const Game::UpdateFrame&) {
  GameKa2::Ka2UpdateQuenfoldRequest request{.MoveX = Walk()};
  AdvanceText(mode);
  bool isTablet = AppUtil::IsTablet();
  ConpaneCenter->SetActive(isTablet);
  ConpaneLeft->SetActive(!isTablet);
  ConpaneRight->SetActive(!isTablet);
  mode >= FirstPlay ? ViewContents->Show() : ViewContents->Hide();
  WriteMessage(request);
}

/// Moves the conductor by a drag, of which only the stronger direction counts. Returns his speed, below 0 to the left.
float Ka2QuenfoldView::Walk() {
  constexpr float maxLength = 200, deadZone = 50, runThreshold = 180, climbThreshold = 30;
  auto& area = *Screen->TouchArea;
  Vector2 offset = area.Pushed ? area.CurrentPosition - area.StartPosition : Vector2{};
  float length = std::hypot(offset.X, offset.Y);
  auto clamped = length > maxLength ? offset * (maxLength / length) : offset;
  Vector2 knob{clamped.X * 0.2f, clamped.Y * 0.1f};
  JoypadStick->Position = knob;
  JoypadStickForTablet->Position = knob + Vector2{0, -55};

  if (std::abs(offset.Y) < std::abs(offset.X)) {
    if (std::abs(clamped.X) >= runThreshold) CoreFrame::PushKeyControl(CtrlRun);
    return std::abs(clamped.X) > deadZone ? clamped.X / maxLength : 0;
  }
  if (std::abs(offset.Y) >= climbThreshold)
    for (auto control : {offset.Y > 0 ? CtrlQuenfoldUp : CtrlQuenfoldDown, offset.Y > 0 ? CtrlMoveUp : CtrlMoveDown})
      CoreFrame::PushKeyControl(control);
  return 0;
}

void Ka2QuenfoldView::AdvanceText(int mode) {
  if (mode != Paused && mode != ButtonsOnly) return;
  bool isTaped = ButtonTouchArea->IsTaped || BlueButtonCenter->IsTaped;
  bool isHeld = ButtonTouchArea->IsLongTapping() || BlueButtonCenter->IsLongTapping();
  if (mode == Paused) {
    isTaped = isTaped || Screen->IsTaped;
    isHeld = isHeld || Screen->IsLongTapping();
  }
  if (isTaped) CoreFrame::PushKeyControl(CtrlMessNext);
  if (isHeld) CoreFrame::PushKeyControl(CtrlMessSkip);
}

void Ka2QuenfoldView::OnActButtonClick() { CoreFrame::PushKeyControl(CtrlMenuEnter); }
void Ka2QuenfoldView::OnStartButtonClick() {
  CoreFrame::PushKeyControl(CtrlShowHandbook);
  CoreFrame::PushKeyControl(CtrlQuenfoldStart);
}
void Ka2QuenfoldView::OnHelpButtonClick() { CoreFrame::PushKeyControl(CtrlPause); }

}  // namespace Kas
