#include "screens/ka1/MessageView.h"

#include <algorithm>

#include "core/AppUtil.h"
#include "core/CoreFrame.h"
#include "core/Requests.h"
#include "protocol/game/Adventure.h"

namespace Kas {

REGISTER(MessageView);

namespace {

enum FlashAnimation : size_t { AutoButton = 2, BlackWindow = 3, Window = 5 };  // counters of the script
enum StatusBit { WindowOff = 4, MessageAuto = 6 };
constexpr int pocketbookOpenable = 16;  // in the first word of the flags

int GetWord(const std::vector<int32_t>& words, size_t index) { return index < words.size() ? words[index] : 0; }

bool IsOpen(const Game::UpdateFrame& frame, size_t window) {
  constexpr int closing = 11;
  int counter = GetWord(frame.ScriptCtr.FlashAnimCtr, window);
  return counter > 0 && counter != closing;
}

bool HasStatus(const Game::UpdateFrame& frame, int bit) {
  return AppUtil::IsHsScriptDataStatusTrue(frame.ScriptData.Status, bit);
}

}  // namespace

// ---- what the frame's state means

bool MessageView::IsOpenNormalWindw(const Game::UpdateFrame& frame) { return IsOpen(frame, Window); }
bool MessageView::IsOpenBlackWindow(const Game::UpdateFrame& frame) { return IsOpen(frame, BlackWindow); }
bool MessageView::IsAuto(const Game::UpdateFrame& frame) { return HasStatus(frame, MessageAuto); }

bool MessageView::IsOpenSaibanWindow(const Game::UpdateFrame& frame) {
  constexpr int closed[] = {0, 5, 6, 7, 23, 24};
  int mode = int(frame.Ka1HsTrialWindow.Mode);
  return int(frame.TrialData.Mode) > 0 && std::find(std::begin(closed), std::end(closed), mode) == std::end(closed);
}

bool MessageView::IsPlayingFullScreeFlash(const Game::UpdateFrame& frame) {
  auto& events = frame.ScriptCtr.FlashEventNo;
  return !IsDrawingFont(frame) &&
         std::any_of(events.begin(), events.end(), [](int event) { return event >= 700 && event <= 999; });
}

bool MessageView::IsPlayScriptFlash(const Game::UpdateFrame& frame) {
  constexpr int labelled = 500;
  auto& events = frame.ScriptCtr.FlashEventNo;
  bool isLabelled = std::find(events.begin(), events.end(), labelled) != events.end();
  return IsPlayingFullScreeFlash(frame) || (isLabelled && GetWord(frame.ScriptCtr.FlashEventLabelBak, 0) != 0);
}

// ---- each frame

void MessageView::BeforeProcess(const Game::UpdateFrame& frame) {
  gameViewState_.Active = !frame.ScriptCtr.FlashAnimCtr.empty();
}

void MessageView::Process(int, const Game::UpdateFrame& frame) {
  IsActive = false;
  gameViewState_.AppBrowserState.ShowBacklogButton = CanShowBacklogButton(frame);
  if (!IsActive && AutoIconController->GetObject().IsActiveInScene()) AutoIconController->SetInteger("State", 0);
  if (ProcessMenu(frame, true)) return;

  using enum Game::KaCtrl;
  if (HasStatus(frame, WindowOff)) {
    if (TouchAreaHandler->IsTaped) CoreFrame::PushKeyControl(CtrlHideWindow);
    return;
  }
  Game::UpdateMessageRequest request;
  if (TouchAreaHandler->IsTaped) CoreFrame::PushKeyControl(CtrlMessNext);
  else if (TouchAreaHandler->IsLongTapping() || AutoSkip) {
    CoreFrame::PushKeyControl(CtrlMessSkip);
    request.SuperSkip = true;
  }
  SetAutoIcon(frame);
  WriteMessage(request);
}

bool MessageView::CanShowBacklogButton(const Game::UpdateFrame& frame) {
  if (!IsOpenBlackWindow(frame) && !IsOpenNormalWindw(frame) && !IsOpenSaibanWindow(frame)) return false;
  if (frame.ScriptCtr.MenuState == 0) IsActive = true;
  if (ForceShowBacklogButton) return true;
  return (GetWord(frame.ScriptData.FlgData, 0) & pocketbookOpenable) && !IsPlayScriptFlash(frame) &&
         frame.PbState.CanOpenLog;
}

void MessageView::SetAutoIcon(const Game::UpdateFrame& frame) {
  if (!IsOpenNormalWindw(frame) || frame.ScriptCtr.GameMode == 1) return;
  int time = GetWord(frame.ScriptData.WakData, AppUtil::SCDATA_WAK_TIME);
  if (time == 0 || time == 2) IconAuto->SetSprite("ButtonDesignIcnAuto000");
  if (time == 1 || time == 3) IconAuto->SetSprite("ButtonDesignIcnAuto001");
  if (time == 4 || time == 5) IconAuto->SetSprite("ButtonDesignIcnAuto002");
  AutoIconController->SetInteger("State", GetWord(frame.ScriptCtr.FlashAnimCtr, AutoButton));
}

}  // namespace Kas
