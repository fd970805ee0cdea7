#include "ui/FrameState.h"

#include <algorithm>

#include "core/AppUtil.h"

namespace Kas {

using AppUtil::GetWord;

namespace Ka1State {

namespace {
/// The index of each window's animation counter in the core's state.
enum WindowCounter { BlackWindow = 3, NormalWindow = 5 };
}  // namespace

static bool IsOpen(const Frame& frame, WindowCounter window) {
  constexpr int closing = 11;
  int counter = GetWord(frame.ScriptCtr.FlashAnimCtr, window);
  return counter > 0 && counter != closing;
}
static bool HasStatus(const Frame& frame, int bit) {
  return AppUtil::IsHsScriptDataStatusTrue(frame.ScriptData.Status, bit);
}

bool IsNormalWindowOpen(const Frame& frame) { return IsOpen(frame, NormalWindow); }
bool IsBlackWindowOpen(const Frame& frame) { return IsOpen(frame, BlackWindow); }
bool IsTrialWindowOpen(const Frame& frame) {
  using Mode = enum Game::Ka1HsTrialWindow::Mode;
  constexpr Mode closed[] = {Mode::ModeNon,  Mode::ModeOut,       Mode::ModeOut2,
                             Mode::ModeLoad, Mode::ModeOutNormal, Mode::ModeOutSimple};
  auto mode = frame.Ka1HsTrialWindow.Mode;
  return int(frame.TrialData.Mode) > 0 && std::find(std::begin(closed), std::end(closed), mode) == std::end(closed);
}

bool IsWindowHidden(const Frame& frame) { return HasStatus(frame, Game::SCDATA_STATUS_WINDOW_OFF); }
bool IsDrawingText(const Frame& frame) { return frame.ScriptData.FontBuff != 0; }
bool IsAuto(const Frame& frame) { return HasStatus(frame, Game::SCDATA_STATUS_MESSAGE_AUTO); }

bool IsPlayingFullScreenFlash(const Frame& frame) {
  auto& events = frame.ScriptCtr.FlashEventNo;
  return !IsDrawingText(frame) &&
         std::any_of(events.begin(), events.end(), [](int event) { return event >= 700 && event <= 999; });
}
bool IsPlayingScriptFlash(const Frame& frame) {
  constexpr int labelledEvent = 500;
  auto& events = frame.ScriptCtr.FlashEventNo;
  bool isLabelled = std::find(events.begin(), events.end(), labelledEvent) != events.end();
  return IsPlayingFullScreenFlash(frame) || (isLabelled && GetWord(frame.ScriptCtr.FlashEventLabelBak, 0) != 0);
}

bool HasPocketbook(const Frame& frame) {
  return GetWord(frame.ScriptData.FlgData, Game::SCDATA_FLG_POCKET_BOOK) & Game::SCDATA_FLG_PB_OPEN;
}
bool IsPocketbookOpen(const Frame& frame) {
  return frame.ScriptCtr.BriefingMode == 4 || frame.ScriptCtr.MenuState == 3;
}
bool IsPocketbookEntering(const Frame& frame) { return frame.Ka1PbCommon.PbData.PageInCount != 0; }
bool IsPocketbookLeaving(const Frame& frame) { return frame.Ka1PbCommon.PbData.PageOutCount != 0; }
static bool IsCloseWanted(const Frame& frame) {
  constexpr int closeMode = 16;
  return int(frame.PbState.Next) == closeMode;
}
bool IsPocketbookClosing(const Frame& frame) { return IsPocketbookLeaving(frame) || IsCloseWanted(frame); }
bool IsPageSettled(const Frame& frame) {
  return !IsPocketbookEntering(frame) && !IsPocketbookClosing(frame) &&
         int(frame.PbState.Current) == int(frame.PbState.Next);
}

bool CanInvestigate(const Frame& frame) { return frame.Tansaku.TansakuState.Sync == 1; }
bool IsPrizeMachineOpen(const Frame& frame) { return frame.Lotterbox.Mode != 0; }
bool IsTrialGame(const Frame& frame) {
  int trial = int(frame.TrialData.Mode);
  return trial == 1 || (trial >= 10 && trial != 20 && trial != 21);
}
bool IsMiniGame(const Frame& frame) { return IsTrialGame(frame) || int(frame.ClimaxInfer.Mode) > 0; }
bool IsSurvivalHome(const Frame& frame) {
  return frame.ScriptCtr.SurvivalMode == 100 || frame.ScriptCtr.SurvivalMode == 150;
}
bool IsSurvivalDayChanging(const Frame& frame) {
  int mode = frame.ScriptCtr.SurvivalMode;
  return mode >= 500 && mode <= 540 && mode % 10 == 0;
}

}  // namespace Ka1State

namespace Ka2State {

bool IsBlackWindowOpen(const Frame& frame) {
  constexpr int blackWindow = 1, closed = 11;
  int label = GetWord(frame.Ka2ScriptData.FlashAnimCtr, blackWindow);
  return label > 0 && label != closed;
}
bool IsNormalWindowOpen(const Frame& frame) {
  constexpr int window = 5, stop = 0, out = 3, out2 = 10;
  int label = GetWord(frame.ScriptCtr.FlashAnimCtr, window);
  return label != stop && label != out && label != out2;
}
bool IsTrialWindowOpen(const Frame& frame) {
  int mode = frame.Ka2HsTrialWindow.Mode;
  return mode >= 2 && mode <= 10;
}
bool IsMessageWindowOpen(const Frame& frame) {
  return IsBlackWindowOpen(frame) || IsNormalWindowOpen(frame) || IsTrialWindowOpen(frame);
}
bool IsWindowHidden(const Frame& frame) {
  return AppUtil::IsHsScriptDataStatusTrue(frame.Ka2ScriptData.Status, Game::SCDATA_STATUS_WINDOW_OFF);
}
bool IsAuto(const Frame& frame) {
  return AppUtil::IsHsScriptDataStatusTrue(frame.Ka2ScriptData.Status, Game::SCDATA_STATUS_MESSAGE_AUTO);
}
bool IsMessage(const Frame& frame) {
  return frame.IsDisplayMessageWindow &&
         AppUtil::IsHsScriptDataStatusTrue(frame.Ka2ScriptData.Status, Game::SCDATA_STATUS_FONTSET);
}
bool IsPlayingBreakEffect(const Frame& frame) {
  return int(frame.Ka2HsTrialComplete.Mode) > 0 && frame.Ka2HsTrialComplete.PlayFlag;
}
bool IsPlayingScriptFlash(const Frame& frame) {
  constexpr size_t slots = 4;
  constexpr int none = -1;
  auto& events = frame.Ka2ScriptData.FlashEventNo;
  auto end = events.begin() + int(std::min(events.size(), slots));
  return std::any_of(events.begin(), end, [](int event) { return event != none; });
}

bool HasPocketbook(const Frame& frame) {
  return frame.Ka2Lotterbox.Mode > 0 ||
         GetWord(frame.Ka2ScriptData.FlgData, Game::SCDATA_FLG_POCKET_BOOK) & Game::SCDATA_FLG_PB_OPEN ||
         frame.Ka2HsMainMenu.Mode == decltype(frame.Ka2HsMainMenu.Mode)::EMainMenuStateVendingMachine;
}
bool IsHandbookOpen(const Frame& frame) { return int(frame.ScriptCtr.Ka2MenuState) > 0; }
int GetPageMode(const Frame& frame, GameKa2::Ka2PocketBook::Mode page) {
  return GetWord(frame.Ka2PocketBook.PbEventState, int(page));
}

using Trial = enum GameKa2::Ka2HsTrial::Mode;

bool IsDebate(const Frame& frame) {
  return frame.Ka2HsTrial.Mode >= Trial::ModeGironIn && frame.Ka2HsTrial.Mode <= Trial::ModeMax;
}

}  // namespace Ka2State

}  // namespace Kas
