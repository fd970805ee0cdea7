#include "screens/trial/Ka1BulletView.h"

#include "core/CoreFrame.h"
#include "core/Requests.h"

namespace Kas {

REGISTER(Ka1BulletView);

using enum Game::KaCtrl;

void Ka1BulletView::Created() {
  BaseGameView::Created();
  CylinderS->Deactivate();
  CylinderL->Deactivate();
  TouchHandler->TouchArea->FlickThresholdLength = SilencerFlickThresholdLength;
}

void Ka1BulletView::EnterMode(Mode mode, const Game::UpdateFrame& frame) {
  if (mode == Mode::In) CylinderS->Activate();
  if (mode == Mode::LargeChange) CylinderS->Deactivate();
  if (mode == Mode::LDisp) CylinderL->Activate(frame);
}

void Ka1BulletView::ExitMode(Mode mode, const Game::UpdateFrame&) {
  if (mode == Mode::LDisp) CylinderL->Deactivate();
}

void Ka1BulletView::Process(Mode mode, const Game::UpdateFrame& frame) {
  Request request;
  Serve(mode, frame, request);
  auto position = TouchHandler->TouchArea->CurrentPosition;
  CoreFrame::SendClickPosition(position.X, position.Y, true);
  WriteMessage(request);
  selectLargeBulletNo_ = 0;
}

void Ka1BulletView::Serve(Mode mode, const Game::UpdateFrame& frame, Request& request) {
  bool isTouched = TouchHandler->IsTaped || TouchHandler->IsLongTapping();
  switch (mode) {
    case Mode::Disp:
      UseRack(frame, request);
      break;
    case Mode::Shoot:
      Brush(frame, request);
      ForgetPress();
      break;
    case Mode::Vib:
      reserveShoot_ |= TouchHandler->IsTaped;
      Brush(frame, request);
      break;
    case Mode::Memory:
      if (!TouchHandler->IsLongTapping() || touchAction_ == TouchAction::Silencer) break;
      request.ShootMemory = true;
      touchAction_ = TouchAction::Memory;
      break;
    case Mode::LDisp:
      request.CloseBulletList = TouchHandler->IsTaped;
      request.SelectLargeBulletNo = selectLargeBulletNo_;
      break;
    case Mode::LSetupIn:
      if (isTouched) CoreFrame::PushKeyControl(CtrlCross);
      break;
    case Mode::LSetupDisp:
      if (isTouched) CoreFrame::PushKeyControl(CtrlTrialSpeedUp);
      break;
    default:
      break;
  }
}

void Ka1BulletView::UseRack(const Game::UpdateFrame& frame, Request& request) {
  if (frame.IsMenuOpend) return CylinderS->Deactivate();
  CylinderS->Activate();
  CylinderS->UpdateGame(frame);
  if (std::exchange(reserveShoot_, false) || TouchHandler->IsTaped) CoreFrame::PushKeyControl(CtrlTrialShoot);

  auto &rack = *CylinderS->TouchArea, &ready = *CylinderS->BulletS->TouchArea;
  if (TouchHandler->IsLongTapping() && touchAction_ == TouchAction::None) request.ShootMemory = true;
  else if (rack.IsLongTapping() || ready.IsLongTapping()) CoreFrame::PushKeyControl(CtrlTrialPrevBullet);
  else if (rack.IsTaped || ready.IsTaped) CoreFrame::PushKeyControl(CtrlTrialChangeBullet);
  Brush(frame, request);
  ForgetPress();
}

void Ka1BulletView::Brush(const Game::UpdateFrame& frame, Request& request) {
  if (!frame.ScriptCtr.NicoSilencerFlg || !TouchHandler->IsDraged() || touchAction_ == TouchAction::Memory) return;
  request.SilencerTrajectory = SilencerEffectBase->Draw(TouchHandler->PrevPosition, TouchHandler->TouchArea->CurrentPosition);
  touchAction_ = TouchAction::Silencer;
  CoreFrame::PushKeyControl(CtrlTrialShootSilent);
}

void Ka1BulletView::ForgetPress() {
  if (!TouchHandler->IsPushing()) touchAction_ = TouchAction::None;
}

void Ka1BulletView::OnLargeBulletClick(Object& bullet) {
  if (auto shown = bullet.Get<BulletL>()->Shown) selectLargeBulletNo_ = shown->Id + 1;
}

}  // namespace Kas
