#include "screens/trial/Ka2BulletView.h"

#include "core/CoreFrame.h"
#include "core/Requests.h"

namespace Kas {

REGISTER(Ka2BulletView);

void Ka2BulletView::BeforeProcess(const Game::UpdateFrame& frame) {
  BulletView::BeforeProcess(frame);
  LocalLogger->SetActive(LocalLogEnabled);
}

void Ka2BulletView::HandleTouch(int mode, const Game::UpdateFrame& frame, Request& request) {
  constexpr int lastShot = 17;
  if (mode == Memory && !frame.ScriptCtr.NicoMemoryFlg) return;
  if (mode == lastShot && TouchHandler->IsPushing()) CoreFrame::PushKeyControl(Game::KaCtrl::CtrlShoot);
  BulletView::HandleTouch(mode, frame, request);
}

void Ka2BulletView::TouchRack(bool hasShot, const Game::UpdateFrame& frame, Request& request) {
  request.OpenBulletList = !hasShot && IsRackHeld();
  request.ChangeBullet = !hasShot && !request.OpenBulletList && IsRackTapped();
  if (frame.ScriptCtr.NicoMemoryFlg) TakeWord(request);
}

void Ka2BulletView::Send(const Request& request) {
  WriteMessage(GameKa2::Ka2UpdateTrialRequest{.ChangeBullet = request.ChangeBullet,
                                              .OpenBulletList = request.OpenBulletList,
                                              .SelectLargeBulletNo = request.SelectLargeBulletNo,
                                              .CloseBulletList = request.CloseBulletList,
                                              .ShootMemory = request.ShootMemory,
                                              .ShootSilencer = !request.SilencerTrajectory.empty(),
                                              .SilencerTrajectory = request.SilencerTrajectory});
}

/// Also lists the gesture on the screen, if that is enabled. The newest one is at the top.
void Ka2BulletView::LogGesture(const std::string& gesture) {
  constexpr size_t maxLetters = 200;
  BulletView::LogGesture(gesture);
  if (LocalLogEnabled) LogText->Text = (gesture + "\n" + LogText->Text).substr(0, maxLetters);
}

}  // namespace Kas
