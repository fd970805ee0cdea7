#include "screens/story/TansakuView.h"

#include <fmt/format.h>

#include "core/AppUtil.h"
#include "core/CoreFrame.h"
#include "protocol/Handlers.h"
#include "render/CameraManager.h"
#include "screens/story/MessageView.h"
#include "ui/GameViews.h"

namespace Kas {

REGISTER(TansakuView);

using enum Game::KaCtrl;

/// Shows the names that the core sends when the player looks closely.
static const bool onList = Handlers::On<Game::SuperObservationInfoList>([](auto& list) {
  for (auto& view : GameViews::GetAll())
    if (auto touch = view.Object->GetInChildren<RoomTouch>()) touch->Setup(list);
});

void TansakuView::Created() {
  BaseGameView::Created();
  for (auto& part : {Observation, Map, Exit, MovePad}) part->SetActive(false);
}

static bool IsInvestigating(const Game::UpdateFrame& frame) {
  return AppUtil::IsSpfFlgTrue(frame.ScriptData.SpfFlg, Game::SCDATA_SPF_SEARCH) && frame.ScriptCtr.MenuState <= 0 &&
         frame.Tansaku.TansakuState.Initialized;
}

int TansakuView::GetMode(const Game::UpdateFrame& frame) {
  if (!IsInvestigating(frame)) return None;
  return frame.Tansaku.IsCorridor ? Corridor : Room;
}

void TansakuView::EnterMode(int mode, const Game::UpdateFrame&) {
  Touch->StopObserving();
  if (auto messages = GameViews::Find<MessageView>()) Touch->ShareTouches(messages->TouchAreaHandler->TouchArea);
  Exit->SetActive(mode == Room);
  Observation->SetActive(mode == Room);
  Map->SetActive(mode == Corridor);
  MovePad->SetActive(mode == Corridor);
}

void TansakuView::BeforeProcess(const Game::UpdateFrame& frame) {
  gameViewState_.Active = mode_ != None;
  isSpeaking_ = AppUtil::IsSpfFlgTrue(frame.ScriptData.SpfFlg, Game::SCDATA_SPF_MESS_DRAW);
  if (isSpeaking_) {
    Touch->StopObserving();  // the names would cover the spoken text
    Touch->Block();
  }
}

void TansakuView::Process(int mode, const Game::UpdateFrame& frame) {
  HangMenuButton(!isSpeaking_);
  Buttons->SetActive(!isSpeaking_);
  if (mode == Room) {
    LookAround(frame);
  } else {
    Map->SetActive(frame.ScriptCtr.GameMode == 0);
    Touch->Walk();
  }
  Touch->Camera->SendDrag();
  if (!isSpeaking_) Pick();
}

/// While the core concentrates on something, the player can't leave. When that begins, the button for looking closely
/// plays its animation once.
void TansakuView::LookAround(const Game::UpdateFrame& frame) {
  constexpr int concentrating = 5;
  bool isConcentrating = frame.Tansaku.TansakuState.Sync == concentrating, isObserving = Touch->IsObserving();
  Exit->SetActive(!isConcentrating && !isObserving);
  Observation->SetActive(!isObserving);
  if (!isConcentrating) state_ = 0;
  else if (state_++ == 0) ObservationAnimation->Play();
  Touch->CheckLongPress(!isConcentrating && !isSpeaking_);
}

/// A tap that hits nothing doesn't block the next one, so that the player can try again at once.
void TansakuView::Pick() {
  auto point = Touch->TakeTap();
  if (!point || !CameraManager::HasInstance()) return;
  auto hit = CameraManager::Instance->HitCheck(point->X, point->Y);
  Log(fmt::format("hit check result type:{}, no:{}", hit.Type, hit.Number));
  constexpr int billboard = 2, firstBillboard = 20;
  if (hit.Type < 0 || hit.Number < 0) return;
  Touch->Block();
  Touch->Select(hit.Number + (hit.Type == billboard ? firstBillboard : 0), AppUtil::ColorToInt(hit.Color));
}

void TansakuView::OnObservationClick() { CoreFrame::PushKeyControl(CtrlObservingEye); }
void TansakuView::OnMapClick() { CoreFrame::PushKeyControl(CtrlShowMap); }
void TansakuView::OnExitClick() { CoreFrame::PushKeyControl(CtrlLeaveArea); }

void TansakuView::DebugHideAllUI() {
  for (auto& part : {Exit, Map, Observation}) part->Get<Rect>()->Scale = {0, 0};
}

}  // namespace Kas
