#include "screens/story/Ka2TansakuView.h"

#include <fmt/format.h>

#include "core/AppUtil.h"
#include "core/CoreFrame.h"
#include "render/CameraManager.h"
#include "screens/story/Ka2MessageView.h"
#include "ui/FrameState.h"
#include "ui/GameViews.h"

namespace Kas {

REGISTER(Ka2TansakuView);

using enum Game::KaCtrl;

enum { LookingAround = 1, Leaving = 4, Concentrating = 6 };

void Ka2TansakuView::Created() {
  BaseGameView::Created();
  for (auto& part : {Observation, Map, Exit, MovePad, EscapeUi}) part->SetActive(false);
}

void Ka2TansakuView::EnterMode(int mode, const Game::UpdateFrame&) {
  Touch->StopObserving();
  Exit->SetActive(mode == Room);
  Observation->SetActive(mode == Room && !escapeMode_);
  Map->SetActive(mode == Corridor);
  MovePad->SetActive(mode == Corridor);
}

void Ka2TansakuView::BeforeProcess(const Game::UpdateFrame& frame) {
  auto& flags = frame.Ka2ScriptData.SpfFlg;
  escapeMode_ = AppUtil::IsSpfFlgTrue(flags, Game::SCDATA_SPF_ESCAPE_MODE);
  isSpeaking_ = escapeMode_ ? AppUtil::IsHsScriptDataStatusTrue(frame.Ka2ScriptData.Status, Game::SCDATA_STATUS_FONTSET)
                            : AppUtil::IsSpfFlgTrue(flags, Game::SCDATA_SPF_MESS_DRAW);
  if (isSpeaking_) Touch->Block();
  ProcessMenu(frame, true);

  constexpr int noMenu = 255;
  auto& state = frame.Ka2Tansaku.TansakuState;
  gameViewState_.Active = state.PadType != GameKa2::Ka2HsTansaku::PadType::MapMove &&
                          AppUtil::IsSpfFlgTrue(flags, Game::SCDATA_SPF_SEARCH) && state.Initialized &&
                          frame.ScriptCtr.MenuState == noMenu && int(frame.ScriptCtr.Ka2MenuState) <= 0;
  EscapeUi->SetActive(gameViewState_.Active && escapeMode_);
  if (!gameViewState_.Active || isSpeaking_) Touch->StopObserving();  // the names would cover the spoken text
}

void Ka2TansakuView::Process(int mode, const Game::UpdateFrame& frame) {
  HangMenuButton(!isSpeaking_);
  Buttons->SetActive(!isSpeaking_);
  Touch->Camera->Speed = Speed;
  Touch->EdgeMargin = EdgeMargin;
  sync_ = frame.Ka2Tansaku.TansakuState.Sync;
  ApplySync();
  mode == Corridor ? WalkAlong(frame) : LookAround(frame);
  ShareTouches(frame);
  Touch->Camera->SendDrag();
  if (!isSpeaking_ && !(mode == Room && sync_ == Concentrating)) Pick();
}

/// Also passes touches of the room to the message window, except in the locked car while nobody speaks.
void Ka2TansakuView::ShareTouches(const Game::UpdateFrame& frame) {
  bool isPuzzle = escapeMode_ && !Ka2State::IsMessage(frame);
  auto messages = GameViews::Find<Ka2MessageView>();
  Touch->ShareTouches(messages && !isPuzzle ? messages->TouchArea : Ref<TouchArea>());
}

void Ka2TansakuView::ApplySync() {
  areContentsShown_ = sync_ == LookingAround;
  if (sync_ == LookingAround) ShowMenuButton();
  if (sync_ == Leaving || sync_ == Concentrating) HideMenuButton();
  if (sync_ == LookingAround || sync_ == Leaving) HideBacklogButton();
}

void Ka2TansakuView::WalkAlong(const Game::UpdateFrame& frame) {
  constexpr int endOfTheLine = 277;
  areContentsShown_ = true;
  bool isEnd = frame.Ka2ScriptData.MapModelNo == endOfTheLine;
  Map->SetActive(frame.ScriptCtr.GameMode == 0 && int(frame.Ka2Quenfold.Mode) <= 0 && !isEnd);
  if (isEnd) HideMenuButton();
  Touch->Walk();
}

/// When the core begins to concentrate on something, the button for looking closely plays its animation once, while
/// everything else is hidden.
void Ka2TansakuView::LookAround(const Game::UpdateFrame& frame) {
  bool isConcentrating = sync_ == Concentrating, isObserving = Touch->IsObserving();
  Exit->SetActive(!isObserving && !isConcentrating && !(escapeMode_ && frame.Ka2Escape.IsCenter));
  Observation->SetActive(!isObserving && !escapeMode_);
  if (!isConcentrating) state_ = 0;
  else if (state_++ == 0) ObservationAnimation->Play();
  if (isConcentrating) areContentsShown_ = ObservationAnimation->IsPlaying() && !escapeMode_;
  Touch->CheckLongPress(!isConcentrating && !escapeMode_);
}

/// Taps that hit nothing are sent, too: the core decides what happens.
void Ka2TansakuView::Pick() {
  auto point = Touch->TakeTap();
  if (!point || !CameraManager::HasInstance()) return;
  auto hit = CameraManager::Instance->HitCheck(point->X, point->Y);
  Log(fmt::format("hit check result type:{}, no:{}", hit.Type, hit.Number));
  constexpr double blockSeconds = 1.1;
  Touch->Block(blockSeconds);
  Touch->Select(-1, AppUtil::ColorToIntAbgr(hit.Color));
}

void Ka2TansakuView::OnObservationClick() {
  if (escapeMode_ || sync_ == Concentrating) return;
  CoreFrame::PushKeyControl(CtrlObservingEye);
  CoreFrame::PushKeyControl(CtrlShowMap);
}
void Ka2TansakuView::OnMapClick() { CoreFrame::PushKeyControl(CtrlShowMap); }
void Ka2TansakuView::OnExitClick() { CoreFrame::PushKeyControl(CtrlLeaveArea); }

void Ka2TansakuView::DebugHideAllUI() {
  for (auto& part : {Exit, Map, Observation}) part->Get<Rect>()->Scale = {0, 0};
}

}  // namespace Kas
