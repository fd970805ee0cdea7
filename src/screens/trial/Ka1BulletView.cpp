#include "screens/trial/Ka1BulletView.h"

#include "core/CoreFrame.h"
#include "core/Requests.h"

namespace Kas {

REGISTER(Ka1BulletView);

using enum Game::KaCtrl;

void Ka1BulletView::HandleTouch(int mode, const Game::UpdateFrame& frame, Request& request) {
  if (mode != Shoot) return BulletView::HandleTouch(mode, frame, request);
  WipeChatter(frame, request);
  ResetPress();
}

void Ka1BulletView::TouchRack(bool, const Game::UpdateFrame&, Request& request) {
  if (TouchHandler->IsLongTapping() && touchAction_ == TouchAction::None) request.ShootMemory = true;
  else if (IsRackHeld()) CoreFrame::PushKeyControl(CtrlTrialPrevBullet);
  else if (IsRackTapped()) CoreFrame::PushKeyControl(CtrlTrialChangeBullet);
}

void Ka1BulletView::Send(const Request& request) {
  if (!request.SilencerTrajectory.empty()) CoreFrame::PushKeyControl(CtrlTrialShootSilent);
  WriteMessage(request);
}

}  // namespace Kas
