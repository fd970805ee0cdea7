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
  if (!gameViewState_.Active) prevPushed_ = false;  // whoever lets go below the menu doesn't tap
}

void Ka2WorldMapView::Process(ScrMode, const Game::UpdateFrame& frame) {
  HangMenuButton();
  HideBacklogButton();
  Steer();
  ShowStop(frame.Ka2Tansaku.TansakuState);
}

/// A finger pulls the car along; a tap near the middle, where it stands, gets off. The core learns where any tap was:
/// it may have drawn a stop there.
void Ka2WorldMapView::Steer() {
  constexpr float pull = 0.0125f, runs = 2, nearMiddle = 300, still = 20;
  auto way = TouchArea->CurrentPosition - TouchArea->StartPosition;
  bool isPushed = TouchArea->IsPushed();
  if (isPushed) {
    auto& request = *CoreFrame::UpdateFrameRequest;
    request.LstickX = std::clamp(way.X * pull, -1.f, 1.f);
    request.LstickY = std::clamp(way.Y * pull, -1.f, 1.f);
    if (std::abs(way.X * pull) > runs) CoreFrame::PushKeyControl(CtrlRun);
  } else if (prevPushed_) {
    auto place = TouchArea->CurrentPosition;
    bool isTap = std::hypot(way.X, way.Y) < still;
    if (isTap) CoreFrame::SendClickPosition(place.X, place.Y, true);
    if (isTap && std::hypot(place.X, place.Y) < nearMiddle) CoreFrame::PushKeyControl(CtrlMenuEnter);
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
  return Tween::Run(*this, group.Alpha, alpha, seconds, [group = Ref(group)](float now) { group->Alpha = now; });
}

void Ka2WorldMapView::OnGoButtonClick() { CoreFrame::PushKeyControl(CtrlMenuEnter); }
void Ka2WorldMapView::OnLeftButtonClick() { CoreFrame::PushKeyControl(CtrlMoveLeft); }
void Ka2WorldMapView::OnRightButtonClick() { CoreFrame::PushKeyControl(CtrlMoveRight); }

}  // namespace Kas
