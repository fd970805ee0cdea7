#include "screens/trial/BulletView.h"

#include "core/CoreFrame.h"
#include "engine/ui/Image.h"

namespace Kas {

using enum Game::KaCtrl;

void BulletView::Created() {
  BaseGameView::Created();
  CylinderS->Deactivate();
  CylinderL->Deactivate();
  TouchHandler->TouchArea->FlickThresholdLength = SilencerFlickThresholdLength;
}

void BulletView::EnterMode(int mode, const Game::UpdateFrame& frame) {
  if (mode == Off) reserveShoot_ = false;
  if (mode == In) CylinderS->Activate();
  if (mode == LargeChange || mode == LDisp) CylinderS->Deactivate();
  if (mode == LDisp) CylinderL->Activate(frame);
}

void BulletView::ExitMode(int mode, const Game::UpdateFrame&) {
  if (mode == LDisp) CylinderL->Deactivate();
}

void BulletView::Process(int mode, const Game::UpdateFrame& frame) {
  Request request;
  if (TouchHandler->IsTaped) LogGesture("tap");
  if (ShowCollision) ShowTouchAreas();
  HandleTouch(mode, frame, request);
  if (request.ShootMemory) LogGesture("long tap");
  if (!TouchHandler->IsTaped) TouchHandler->TouchArea->FollowMouse();
  auto position = TouchHandler->TouchArea->CurrentPosition;
  CoreFrame::SendClickPosition(position.X, position.Y, true);
  Send(request);
  selectLargeBulletNo_ = 0;
}

void BulletView::HandleTouch(int mode, const Game::UpdateFrame& frame, Request& request) {
  bool isTouched = TouchHandler->IsTaped || TouchHandler->IsLongTapping();
  switch (mode) {
    case Disp:
      UseRack(frame, request);
      break;
    case Vib:
      reserveShoot_ |= TouchHandler->IsTaped;
      WipeChatter(frame, request);
      break;
    case Memory:
      TakeWord(request);
      break;
    case LDisp:
      request.CloseBulletList = TouchHandler->IsTaped;
      request.SelectLargeBulletNo = selectLargeBulletNo_;
      break;
    case LSetupIn:
      if (isTouched) CoreFrame::PushKeyControl(CtrlCross);
      break;
    case LSetupDisp:
      if (isTouched) CoreFrame::PushKeyControl(CtrlTrialSpeedUp);
      break;
    default:
      break;
  }
}

void BulletView::UseRack(const Game::UpdateFrame& frame, Request& request) {
  if (frame.IsMenuOpend) return CylinderS->Deactivate();
  CylinderS->Activate();
  CylinderS->UpdateGame(frame);
  bool hasShot = std::exchange(reserveShoot_, false) || TouchHandler->IsTaped;
  if (hasShot) CoreFrame::PushKeyControl(CtrlTrialShoot);
  TouchRack(hasShot, frame, request);
  WipeChatter(frame, request);
  ResetPress();
}

bool BulletView::IsRackHeld() const {
  return CylinderS->TouchArea->IsLongTapping() || CylinderS->BulletS->TouchArea->IsLongTapping();
}

void BulletView::TakeWord(Request& request) {
  if (!TouchHandler->IsLongTapping() || touchAction_ == TouchAction::Silencer) return;
  request.ShootMemory = true;
  touchAction_ = TouchAction::Memory;
}

void BulletView::WipeChatter(const Game::UpdateFrame& frame, Request& request) {
  std::string refusal;
  if (!frame.ScriptCtr.NicoSilencerFlg) refusal = "silencer disabled";
  else if (!TouchHandler->IsDraged()) refusal = "not dragged.";
  else if (touchAction_ == TouchAction::Memory) refusal = "memory mode.";
  bool isNew = std::exchange(refusal_, TouchHandler->IsPushing() ? refusal : "") != refusal;
  if (isNew && TouchHandler->IsPushing()) LogGesture(refusal.empty() ? "drag" : refusal);
  if (!refusal.empty()) {
    wipingPress_ = 0;
    return;
  }
  auto& area = *TouchHandler->TouchArea;
  if (std::exchange(wipingPress_, area.PressCount) != area.PressCount) strokeEnd_ = TouchHandler->PrevPosition;
  auto from = std::exchange(strokeEnd_, area.CurrentPosition);
  request.SilencerTrajectory = SilencerEffectBase->Draw(from, strokeEnd_);
  touchAction_ = TouchAction::Silencer;
}

void BulletView::ResetPress() {
  if (!TouchHandler->IsPushing()) touchAction_ = TouchAction::None;
}

// ---- for developers

void BulletView::ShowTouchAreas() {
  constexpr float half = 0.5f;
  for (auto& area : GetObject().GetAllInChildren<TouchArea>()) {
    auto image = area->GetObject().Get<Image>();
    if (!image) image = area->GetObject().Add<Image>();
    image->Color.A = half;
  }
}

// ---- what the template calls

void BulletView::OnLargeBulletClick(Object& bullet) {
  if (auto shown = bullet.Get<BulletL>()->Shown) selectLargeBulletNo_ = shown->Id + 1;
}

}  // namespace Kas
