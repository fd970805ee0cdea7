#include "screens/trial/Ka2LaneDiveView.h"

#include <algorithm>
#include <cmath>

#include "core/CoreFrame.h"
#include "core/Requests.h"

namespace Kas {

REGISTER(Ka2LaneDiveView);

using enum Game::KaCtrl;

int Ka2LaneDiveView::GetMode(const Game::UpdateFrame& frame) {
  int trial = int(frame.Ka2HsTrial.Mode);
  return trial >= Opening && trial <= Last ? trial : None;
}

void Ka2LaneDiveView::EnterMode(int mode, const Game::UpdateFrame&) {
  HangMenuButton();
  HideBacklogButton();
  mode == Play ? ShowMenuButton() : HideMenuButton();
  mode == Play ? ViewContents->Show() : ViewContents->Hide();
}

void Ka2LaneDiveView::Process(int mode, const Game::UpdateFrame& frame) {
  if (AccelButton->IsPushed()) CoreFrame::PushKeyControl(CtrlLogicAccel);
  if (BrakeButton->IsPushed()) CoreFrame::PushKeyControl(CtrlLogicBrake);
  if (JumpButton->IsPushed()) CoreFrame::PushKeyControl(CtrlLogicJump);
  JoyPad->GetObject().SetActive(TouchArea->IsPushed());
  Resting->GetObject().SetActive(!TouchArea->IsPushed());
  if (TouchArea->IsPushed()) Steer();
  if (mode == Play && !ProcessMenu(frame, true)) ShowMenuButton();
  WriteMessage(GameKa2::Ka2UpdateQuenfoldRequest{});
}

void Ka2LaneDiveView::Steer() {
  constexpr float fullDistance = 160, deadZone = 0.25f, stickTravel = 120, accelThreshold = 0.3f;
  CoreFrame::PushKeyControl(CtrlMessNext);
  CoreFrame::PushKeyControl(CtrlMenuEnter);

  auto offset = (TouchArea->CurrentPosition - TouchArea->StartPosition) * (1 / fullDistance);
  auto& request = *CoreFrame::UpdateFrameRequest;
  request.LstickX = std::abs(offset.X) > deadZone ? std::clamp(offset.X, -1.f, 1.f) : 0;
  request.LstickY = std::clamp(offset.Y, -1.f, 1.f);
  if (offset.Y > accelThreshold) CoreFrame::PushKeyControl(CtrlLogicAccel);

  JoyPad->Position = TouchArea->StartPosition;
  JoyPadStick->Position = offset * (stickTravel / std::max(std::hypot(offset.X, offset.Y), 1.f));
}

}  // namespace Kas
