#include "screens/trial/Ka2HanronView.h"

#include <cmath>

#include "core/AppUtil.h"
#include "core/CoreFrame.h"
#include "core/Requests.h"
#include "core/Util.h"
#include "ui/FrameState.h"

namespace Kas {

REGISTER(Ka2HanronView);

using enum Game::KaCtrl;
using Sword = enum GameKa2::Ka2HsHanron::SwordMode;

void Ka2HanronView::Created() {
  BaseGameView::Created();
  CircleSwordContainer->SetActive(false);
}

void Ka2HanronView::EnterMode(Mode mode, const Game::UpdateFrame&) {
  bool isDuel = mode == Mode::ModeHanronScript, isTalk = mode == Mode::ModeHanronTalkScript;
  HangMenuButton(mode < Mode::ModeHanronTalkIn);  // in the later modes people only talk, in a message window
  isDuel || isTalk ? ShowMenuButton() : HideMenuButton();
  isTalk ? ShowBacklogButton() : HideBacklogButton();
  isDuel ? ViewContents->Show() : ViewContents->Hide();
  if (isDuel) return;
  CircleSwordContainer->SetActive(false);
  clickedButtonId_ = noButton;
}

void Ka2HanronView::BeforeProcess(const Game::UpdateFrame&) {
  gameViewState_.Active = mode_ >= Mode::ModeHanronIn && mode_ <= Mode::ModeHanronTalkScript;
}

void Ka2HanronView::Process(Mode mode, const Game::UpdateFrame& frame) {
  Request request{.SelectedSword = -1};
  bool isPushed = TouchArea->Pushed, wasPushed = std::exchange(prevPushed_, isPushed);
  clicked_ = isPushed && !wasPushed;
  released_ = !isPushed && wasPushed;
  if (isPushed) {
    CoreFrame::PushKeyControl(CtrlMessNext);
    CoreFrame::PushKeyControl(CtrlMessSkip);
    if (mode == Mode::ModeHanronIn) CoreFrame::PushKeyControl(CtrlTrialSpeedUp);
    if (mode == Mode::ModeHanronTsubazeriai) CoreFrame::PushKeyControl(CtrlShoot);
  }
  if (mode == Mode::ModeHanronScript) ProcessDuel(frame, request);
  if (mode == Mode::ModeHanronTalkScript && !ProcessMenu(frame, false)) ShowMenuButton();
  WriteMessage(request);
}

void Ka2HanronView::ProcessDuel(const Game::UpdateFrame& frame, Request& request) {
  ShowControls(frame);
  if (frame.Ka2HsHanron.SwordMode == Sword::KotodamaSetDisp)
    request.SelectedSword = TakeSword(frame.Ka2HsHanron.SwordMax);
  if (Concentrate->Pushed) CoreFrame::PushKeyControl(CtrlTrialConcentrate);
  if (Skip->Pushed) CoreFrame::PushKeyControl(CtrlTrialSpeedUp);
  HandleTouch(request);
  if (!TouchArea->Pushed) sentDragged_ = false;
}

/// While the player chooses a lens, the ring replaces the other controls.
void Ka2HanronView::ShowControls(const Game::UpdateFrame& frame) {
  auto sword = frame.Ka2HsHanron.SwordMode;
  bool isFree = sword == Sword::Non || sword == Sword::KotodamaDisp || sword == Sword::KotodamaChange;
  bool isRing = sword == Sword::KotodamaSetDisp;
  if (isFree) ViewContents->Show();
  if (isRing || sword == Sword::KotodamaOut || sword == Sword::KotodamaSetIn) ViewContents->Hide();
  isFree && !Ka2State::IsHandbookOpen(frame) ? ShowMenuButton() : HideMenuButton();
  CircleSwordContainer->SetActive(isRing);
}

/// Returns the number of the tapped lens, or -1. However many lenses there are, they are in the middle of the ring.
int Ka2HanronView::TakeSword(int count) {
  constexpr int places = 7;
  int clicked = std::exchange(clickedButtonId_, noButton);
  int sword = clicked - (places - count) / 2;
  return clicked != noButton && sword >= 0 && sword < count ? sword : -1;
}

/// The core expects a cut as a touch, followed by a point far out on the same line. Touches in the corner where the
/// ring waits are meant for the ring.
void Ka2HanronView::HandleTouch(Request& request) {
  constexpr float cutLength = 20, farOut = 1920;
  bool isMouse = TouchArea->FollowMouse();
  auto position = TouchArea->CurrentPosition, offset = TouchArea->DragDelta;
  // Without a touch, the mouse only sets the position from which keys and pad continue.
  if (isMouse) CoreFrame::SendClickPosition(position.X, position.Y);
  auto native = AppUtil::UiToNativePosition(position.X, position.Y);
  bool isAtRing = native.X <= 680 && native.Y >= 440;
  if (clicked_) {
    if (isAtRing) return;
    startPos_ = position;
    CoreFrame::SendClickPosition(position.X, position.Y, true);
    request.Touch = true;
    return;
  }
  if (sentDragged_) return;
  if (TouchArea->Pushed && std::hypot(offset.X, offset.Y) >= cutLength) {
    auto line = position - startPos_;
    float length = std::max(std::hypot(line.X, line.Y), 1.f);
    auto end = position + line * (farOut / length);
    CoreFrame::SendClickPosition(end.X, end.Y, true);
    request.Dragged = sentDragged_ = true;
    return;
  }
  if (!isAtRing) return;
  if (released_) CoreFrame::PushKeyControl(CtrlL);
  bool isHeldStill = TouchArea->Pushed && TouchArea->GetPushDuration() >= 0.2 && offset == Vector2{};
  if (isHeldStill) CoreFrame::PushKeyControl(CtrlTrialNextBullet);
}

void Ka2HanronView::OnSwordButtonClick(Object& button) { clickedButtonId_ = Util::GetId(button); }
void Ka2HanronView::OnCircleBackClick() { CoreFrame::PushKeyControl(CtrlMenuBack); }

}  // namespace Kas
