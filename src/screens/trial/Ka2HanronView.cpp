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
  HangMenuButton(mode < Mode::ModeHanronTalkIn);  // those who only talk have a speech window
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
  if (mode == Mode::ModeHanronScript) Duel(frame, request);
  if (mode == Mode::ModeHanronTalkScript && !ProcessMenu(frame, false)) ShowMenuButton();
  WriteMessage(request);
}

void Ka2HanronView::Duel(const Game::UpdateFrame& frame, Request& request) {
  ShowControls(frame);
  if (frame.Ka2HsHanron.SwordMode == Sword::KotodamaSetDisp)
    request.SelectedSword = TakeSword(frame.Ka2HsHanron.SwordMax);
  if (Concentrate->Pushed) CoreFrame::PushKeyControl(CtrlTrialConcentrate);
  if (Skip->Pushed) CoreFrame::PushKeyControl(CtrlTrialSpeedUp);
  Touch(request);
  if (!TouchArea->Pushed) sentDragged_ = false;
}

/// While a lens is chosen, the ring takes the place of the rest.
void Ka2HanronView::ShowControls(const Game::UpdateFrame& frame) {
  auto sword = frame.Ka2HsHanron.SwordMode;
  bool isFree = sword == Sword::Non || sword == Sword::KotodamaDisp || sword == Sword::KotodamaChange;
  bool isRing = sword == Sword::KotodamaSetDisp;
  if (isFree) ViewContents->Show();
  if (isRing || sword == Sword::KotodamaOut || sword == Sword::KotodamaSetIn) ViewContents->Hide();
  isFree && !Ka2State::IsHandbookOpen(frame) ? ShowMenuButton() : HideMenuButton();
  CircleSwordContainer->SetActive(isRing);
}

/// However many lenses there are, they lie in the middle of the ring.
int Ka2HanronView::TakeSword(int count) {
  constexpr int places = 7;
  int clicked = std::exchange(clickedButtonId_, noButton);
  int sword = clicked - (places - count) / 2;
  return clicked != noButton && sword >= 0 && sword < count ? sword : -1;
}

/// The core takes a cut as a touch, and then a point far out on the cut's line. The corner in which the ring waits
/// answers for the ring.
void Ka2HanronView::Touch(Request& request) {
  constexpr float cutLength = 20, farOut = 1920;
  bool isMouse = TouchArea->FollowMouse();
  auto at = TouchArea->CurrentPosition, way = TouchArea->DragDelta;
  if (isMouse) CoreFrame::SendClickPosition(at.X, at.Y);  // without a touch, it's only where keys go on
  auto native = AppUtil::UiToNativePosition(at.X, at.Y);
  bool isAtRing = native.X <= 680 && native.Y >= 440;
  if (clicked_) {
    if (isAtRing) return;
    startPos_ = at;
    CoreFrame::SendClickPosition(at.X, at.Y, true);
    request.Touch = true;
    return;
  }
  if (sentDragged_) return;
  if (TouchArea->Pushed && std::hypot(way.X, way.Y) >= cutLength) {
    auto line = at - startPos_;
    float length = std::max(std::hypot(line.X, line.Y), 1.f);
    auto end = at + line * (farOut / length);
    CoreFrame::SendClickPosition(end.X, end.Y, true);
    request.Dragged = sentDragged_ = true;
    return;
  }
  if (!isAtRing) return;
  if (released_) CoreFrame::PushKeyControl(CtrlL);
  bool isHeldStill = TouchArea->Pushed && TouchArea->GetPushDuration() >= 0.2 && way == Vector2{};
  if (isHeldStill) CoreFrame::PushKeyControl(CtrlTrialNextBullet);
}

void Ka2HanronView::OnSwordButtonClick(Object& button) { clickedButtonId_ = Util::GetId(button); }
void Ka2HanronView::OnCircleBackClick() { CoreFrame::PushKeyControl(CtrlMenuBack); }

}  // namespace Kas
