#include "screens/ka1/MessageView.h"

#include <algorithm>

#include "core/AppUtil.h"
#include "core/CoreFrame.h"
#include "core/Requests.h"
#include "protocol/game/Adventure.h"
#include "screens/ka1/PocketbookView.h"

namespace Kas {

REGISTER(MessageView);

namespace {

using AppUtil::GetWord;
enum { SCR_FLASH_ANIM_B_BUTTON = 2, SCR_FLASH_ANIM_WINDOW_BLACK = 3, SCR_FLASH_ANIM_WINDOW = 5 };  // FlashAnimCtr

bool IsOpen(const Game::UpdateFrame& frame, int window) {
  constexpr int closing = 11;
  int counter = GetWord(frame.ScriptCtr.FlashAnimCtr, window);
  return counter > 0 && counter != closing;
}

bool HasStatus(const Game::UpdateFrame& frame, int bit) {
  return AppUtil::IsHsScriptDataStatusTrue(frame.ScriptData.Status, bit);
}

}  // namespace

// ---- what the frame's state means

bool MessageView::IsOpenNormalWindw(const Game::UpdateFrame& frame) { return IsOpen(frame, SCR_FLASH_ANIM_WINDOW); }
bool MessageView::IsOpenBlackWindow(const Game::UpdateFrame& frame) {
  return IsOpen(frame, SCR_FLASH_ANIM_WINDOW_BLACK);
}
bool MessageView::IsAuto(const Game::UpdateFrame& frame) { return HasStatus(frame, Game::SCDATA_STATUS_MESSAGE_AUTO); }

bool MessageView::IsOpenSaibanWindow(const Game::UpdateFrame& frame) {
  using Mode = enum Game::Ka1HsTrialWindow::Mode;
  constexpr Mode closed[] = {Mode::ModeNon,  Mode::ModeOut,       Mode::ModeOut2,
                             Mode::ModeLoad, Mode::ModeOutNormal, Mode::ModeOutSimple};
  auto mode = frame.Ka1HsTrialWindow.Mode;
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
  if (HasStatus(frame, Game::SCDATA_STATUS_WINDOW_OFF)) {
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
  return PocketbookView::HavePocketBook(frame) && !IsPlayScriptFlash(frame) && frame.PbState.CanOpenLog;
}

void MessageView::SetAutoIcon(const Game::UpdateFrame& frame) {
  if (!IsOpenNormalWindw(frame) || frame.ScriptCtr.GameMode == 1) return;
  int time = GetWord(frame.ScriptData.WakData, Game::SCDATA_WAK_TIME);
  if (time == 0 || time == 2) IconAuto->SetSprite("ButtonDesignIcnAuto000");
  if (time == 1 || time == 3) IconAuto->SetSprite("ButtonDesignIcnAuto001");
  if (time == 4 || time == 5) IconAuto->SetSprite("ButtonDesignIcnAuto002");
  AutoIconController->SetInteger("State", GetWord(frame.ScriptCtr.FlashAnimCtr, SCR_FLASH_ANIM_B_BUTTON));
}

}  // namespace Kas
