#include "screens/story/Ka2WorldMapView.h"

#include <algorithm>
#include <cmath>

#include "core/AppUtil.h"
#include "core/CoreFrame.h"

namespace Kas {

REGISTER(Ka2WorldMapView);

using enum Game::KaCtrl;

void Ka2WorldMapView::Created() {
  BaseGameView::Created();
  Fading->Alpha = GoButton->Alpha = 0;
}

Ka2WorldMapView::ScrMode Ka2WorldMapView::GetMode(const Game::UpdateFrame& frame) {
  constexpr int noMenu = 255;
  auto& state = frame.Ka2Tansaku.TansakuState;
  bool isRiding = state.Initialized && state.PadType == State::PadType::MapMove;
  bool isSpeaking = AppUtil::IsSpfFlgTrue(frame.Ka2ScriptData.SpfFlg, Game::SCDATA_SPF_MESS_DRAW);
  return isRiding && !isSpeaking && frame.ScriptCtr.MenuState == noMenu ? state.ScrMode : ScrMode::ScrNon;
}

void Ka2WorldMapView::EnterMode(ScrMode mode, const Game::UpdateFrame&) {
  bool isShown = mode == ScrMode::ScrFadein || mode == ScrMode::ScrDisp;
  if (isShown) prevPushed_ = false;
  fade_.Stop();
  fade_ = Fade(*Fading, isShown, 0.5);
}

void Ka2WorldMapView::BeforeProcess(const Game::UpdateFrame& frame) {
  gameViewState_.Active = mode_ != ScrMode::ScrNon && int(frame.ScriptCtr.Ka2MenuState) == 0;
  if (!gameViewState_.Active) prevPushed_ = false;  // lifting the finger while the menu is open isn't a tap
}

void Ka2WorldMapView::Process(ScrMode, const Game::UpdateFrame& frame) {
  HangMenuButton();
  HideBacklogButton();
  Steer();
  ShowStop(frame.Ka2Tansaku.TansakuState);
}

/// Moves the car by dragging. A tap near the middle, where the car is, makes Marit get off. The core is sent the
/// position of every tap, since it may have drawn a stop there.
void Ka2WorldMapView::Steer() {
  constexpr float stickPerUnit = 0.0125f, runThreshold = 2, carRadius = 300, tapRadius = 20;
  auto offset = TouchArea->CurrentPosition - TouchArea->StartPosition;
  bool isPushed = TouchArea->IsPushed();
  if (isPushed) {
    auto& request = *CoreFrame::UpdateFrameRequest;
    request.LstickX = std::clamp(offset.X * stickPerUnit, -1.f, 1.f);
    request.LstickY = std::clamp(offset.Y * stickPerUnit, -1.f, 1.f);
    if (std::abs(offset.X * stickPerUnit) > runThreshold) CoreFrame::PushKeyControl(CtrlRun);
  } else if (prevPushed_) {
    auto position = TouchArea->CurrentPosition;
    bool isTap = std::hypot(offset.X, offset.Y) < tapRadius;
    if (isTap) CoreFrame::SendClickPosition(position.X, position.Y, true);
    if (isTap && std::hypot(position.X, position.Y) < carRadius) CoreFrame::PushKeyControl(CtrlMenuEnter);
  }
  prevPushed_ = isPushed;
}

void Ka2WorldMapView::ShowStop(const State& state) {
  bool isAtStop = state.NameMode == State::NameMode::Disp;
  if (std::exchange(isAtStop_, isAtStop) != isAtStop) {
    goFade_.Stop();
    goFade_ = Fade(*GoButton, isAtStop, 0.2);
    GoButton->Interactable = GoButton->BlocksPointers = isAtStop;
  }
  if (size_t type = size_t(state.NameType); type < ButtonSprites.size()) GoPicture->Sprite = ButtonSprites[type];
}

Tween Ka2WorldMapView::Fade(CanvasGroup& group, float alpha, double seconds) {
  return Tween::Run(*this, group.Alpha, alpha, seconds, [group = Ref(group)](float value) { group->Alpha = value; });
}

void Ka2WorldMapView::OnGoButtonClick() { CoreFrame::PushKeyControl(CtrlMenuEnter); }
void Ka2WorldMapView::OnLeftButtonClick() { CoreFrame::PushKeyControl(CtrlMoveLeft); }
void Ka2WorldMapView::OnRightButtonClick() { CoreFrame::PushKeyControl(CtrlMoveRight); }

}  // namespace Kas
