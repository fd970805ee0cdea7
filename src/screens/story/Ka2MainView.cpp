#include "screens/story/Ka2MainView.h"

#include <algorithm>

#include "core/AppUtil.h"
#include "core/GameSetting.h"
#include "engine/Log.h"
#include "engine/ui/CanvasGroup.h"
#include "ui/FrameState.h"

namespace Kas {

REGISTER(Ka2MainView);

using TrialMode = enum GameKa2::Ka2HsTrial::Mode;

static bool Contains(const std::vector<int32_t>& list, int32_t item) {
  return std::find(list.begin(), list.end(), item) != list.end();
}

void Ka2MainView::Created() {
  BaseGameView::Created();
  Ka2State::HasPostedTruth = false;
  EscapeCurtain->GetObject().SetActive(false);
}

void Ka2MainView::Process(int, const Game::UpdateFrame& frame) {
  bool isMainScript = frame.Ka2HsSequence.Mode == GameKa2::Ka2HsSequence::Mode::ESequence_Type_MainScript ||
                      GameSetting::DebugStartEnabled;
  UpdateCurtain(isMainScript && AppUtil::IsSpfFlgTrue(frame.Ka2ScriptData.SpfFlg, Game::SCDATA_SPF_ESCAPE_MODE));
  if (frame.Ka2Lotterbox.Mode != 0) {
    int mode = frame.Ka2Lotterbox.Mode;
    bool isHidden = mode > 20 || frame.ScriptCtr.Ka2MenuState != 0;
    if (isHidden || mode >= 10) gameViewState_.AppBrowserState.ShowMenuButton = !isHidden;
  } else if (isMainScript) {
    UpdateMainScript(frame);
  } else {
    ShowButtons(false, false);
  }
}

void Ka2MainView::UpdateCurtain(bool isShown) {
  if (std::exchange(dispEscape_, isShown) == isShown) return;
  if (isShown) {
    EscapeCurtain->GetObject().SetActive(true);
    EscapeCurtain->GetObject().Get<CanvasGroup>()->Alpha = 0;
  }
  EscapeCurtain->Replay(isShown ? 2 : -1);
  if (!isShown) Run(CloseCurtain());
}

Task Ka2MainView::CloseCurtain() {
  co_await Until([this] { return !EscapeCurtain->IsPlaying(); });
  if (!dispEscape_) EscapeCurtain->GetObject().SetActive(false);  // it may be wanted again by now
}

void Ka2MainView::ShowButtons(bool isMenuShown, bool isBacklogShown) {
  gameViewState_.AppBrowserState.ShowMenuButton = isMenuShown;
  gameViewState_.AppBrowserState.ShowBacklogButton = isBacklogShown;
}

void Ka2MainView::UpdateMainScript(const Game::UpdateFrame& frame) {
  constexpr int rulesFlash = 750;
  auto& buttons = gameViewState_.AppBrowserState;
  if (Ka2State::IsWindowHidden(frame)) {
    ShowButtons(false, false);
    buttons.ShowBackButton = nullptr;
    return;
  }
  if (int(frame.Ka2Help.Mode) != 0) return ShowButtons(false, false);

  bool canShow = CanShowBacklogButton(frame);
  ShowButtons(canShow, canShow && !Contains(frame.ScriptCtr.FlashEventNo, rulesFlash));
  if (int(frame.Ka2AdvBriefing.Mode) > 0) buttons.ShowMenuButton = false;

  constexpr int laneDive = 140, laneDiveEnd = 146;
  int trialMode = int(frame.Ka2HsTrial.Mode);
  if (trialMode >= laneDive && trialMode <= laneDiveEnd) buttons.ShowMenuButton = trialMode == laneDive;
  switch (TrialMode(trialMode)) {
    case TrialMode::ModeAnagram2In:
    case TrialMode::ModeAnagram2Timeout:
    case TrialMode::ModeAnagram2Dead:
    case TrialMode::ModeAnagram2Clear:
      buttons.ShowMenuButton = false;
      break;
    case TrialMode::ModeAnagram2Game:
      buttons.ShowMenuButton = true;
      break;
    default:
      break;
  }
  if (frame.ScriptCtr.Ka2MenuState != 0) ShowButtons(false, false);
}

bool Ka2MainView::CanShowBacklogButton(const Game::UpdateFrame& frame) {
  int handbookFlags = AppUtil::GetWord(frame.Ka2ScriptData.FlgData, Game::SCDATA_FLG_POCKET_BOOK);
  bool hasHandbook = handbookFlags & Game::SCDATA_FLG_PB_OPEN;
  if (!hasHandbook || Ka2State::IsPlayingBreakEffect(frame)) return false;
  auto log = [](std::string_view reason, bool value) {
    if (LogEnabled) Log::Info("{}: {}", reason, value);
  };
  if (IsReactingToTruth(frame)) {
    log("IsPlayScriptFlash", true);
    return false;
  }
  using Test = std::pair<const char*, bool (*)(const Game::UpdateFrame&)>;
  for (auto& [name, isOpen] :
       {Test{"isOpenBlackWindow", Ka2State::IsBlackWindowOpen}, Test{"isOpenNormalWindw", Ka2State::IsNormalWindowOpen},
        Test{"isOpenSaibanWindow", Ka2State::IsTrialWindowOpen}}) {
    if (!isOpen(frame)) continue;
    log(name, true);
    return true;
  }
  log("CanOpenLog", frame.PbState.CanOpenLog);
  return frame.PbState.CanOpenLog;
}

/// Whether the story is still reacting to a clue that the player has chosen in the handbook. That ends when the script
/// waits for the player again.
bool Ka2MainView::IsReactingToTruth(const Game::UpdateFrame& frame) {
  constexpr int truthFlash = 200;
  if (AppUtil::IsHsScriptDataStatusTrue(frame.Ka2ScriptData.Status, Game::SCDATA_STATUS_BUTTONWAIT))
    Ka2State::HasPostedTruth = false;
  return Ka2State::HasPostedTruth && Contains(frame.ScriptCtr.FlashEventNo, truthFlash);
}

}  // namespace Kas
