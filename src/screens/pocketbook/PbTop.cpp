#include "screens/pocketbook/PbTop.h"

#include "content/ResourceCache.h"
#include "core/AppUtil.h"
#include "core/Requests.h"
#include "protocol/game/Adventure.h"
#include "protocol/game/Survival.h"
#include "save/SaveData.h"
#include "screens/menus/QuitPage.h"
#include "screens/pocketbook/BookPage.h"
#include "screens/story/TansakuView.h"
#include "ui/FrameState.h"
#include "ui/GameViews.h"
#include "ui/widgets/AnimationExtension.h"

namespace Kas {

REGISTER(PbTop);

using PbMode = Game::PbRequest::PbMode;

void PbTop::Created() {
  animation_ = GetObject().Get<ClipAnimation>();
  canvasGroup_ = GetObject().Get<CanvasGroup>();
}

void PbTop::Enabled() {
  canvasGroup_->Alpha = 1;
  animation_->Replay();
}

static bool IsMainPage(const Game::UpdateFrame& frame) {
  return frame.ScriptCtr.BriefingMode == 4 || int(frame.Ka1PbTop.Mode) == 0;
}
BackButtonHandler::Predicate PbTop::GetCanClickBackButton() {
  return [](const Game::UpdateFrame& frame) { return IsMainPage(frame) && Ka1State::IsPageSettled(frame); };
}

// ---- each frame

void PbTop::UpdateView(const Game::UpdateFrame& frame) {
  isSurvival_ = frame.UpdateSurvival.IsActive && Ka1State::IsSurvivalHome(frame);
  if (!isClosing_) SetButtons(frame);
  Chapter->Text = Game::GetChapterName(frame.ScriptData.MainFilname0);
  ChapterLabel->SetActive(!Chapter->Text.empty());
  CloseWithMenu(frame);
  UpdateBackButton(frame);
}

/// Later rules override earlier ones.
void PbTop::SetButtons(const Game::UpdateFrame& frame) {
  bool isAuto = Ka1State::IsAuto(frame);
  AutoActiveButton->GetObject().SetActive(isAuto);
  AutoButton->GetObject().SetActive(!isAuto);

  int flags = AppUtil::GetWord(frame.ScriptData.FlgData, Game::SCDATA_FLG_POCKET_BOOK);
  auto isSet = [&](int flag) { return AppUtil::IsSpfFlgTrue(frame.ScriptData.SpfFlg, flag); };
  const auto pages = {Map, Kotodama, Present, Report, System, Regulation};
  if (flags & Game::SCDATA_FLG_PB_OPEN || isSet(Game::SCDATA_SPF_CLIMAX)) {
    bool isShort = flags & Game::SCDATA_FLG_BIT08;
    Enable({Map}, flags & Game::SCDATA_FLG_PB_MAP);
    Enable({Kotodama}, flags & Game::SCDATA_FLG_PB_KOTODAMA && frame.ScriptData.KotodamaNumGet > 0);
    Enable({Present, Report}, !isShort);
    Enable({System}, !isShort && !isSurvival_);
    Enable({Regulation}, true);
  } else {
    Enable(pages, false);
  }

  Enable({AutoOff, AutoOn, View}, isSet(Game::SCDATA_SPF_MESS_DRAW));
  Enable({Help}, isSurvival_ ? frame.ScriptCtr.SurvivalMode != 300 : bool(flags & Game::SCDATA_FLG_PB_CONTROL));
  Enable({Log}, true);
  if (Ka1State::IsTrialGame(frame)) Enable({AutoOff, View}, false);

  bool isMachineStarting = isSet(Game::SCDATA_SPF_LOTTERBOX_START);
  if (!isMachineStarting && !Ka1State::IsPrizeMachineOpen(frame)) return;
  Enable(pages, false);
  Enable({Log}, false);
  if (!isMachineStarting) Enable({View, AutoOff}, false);
  Enable({Present}, true);
}

void PbTop::Enable(std::initializer_list<ButtonIndex> buttons, bool isInteractable) {
  for (auto button : buttons)
    if (size_t(button) < Buttons.size() && Buttons[size_t(button)])
      SetInteractable(*Buttons[size_t(button)], isInteractable);
}

void PbTop::SetInteractable(Button& button, bool isInteractable) {
  if (!isClosing_) button.Interactable = isInteractable;
}

/// Closes the page when the core leaves the menu, once each time.
void PbTop::CloseWithMenu(const Game::UpdateFrame& frame) {
  constexpr int closing = 4, closed = 0;
  int menu = frame.ScriptCtr.MenuState, page = frame.PbState.Current, next = frame.PbState.Next;
  if (std::exchange(menuState_, menu) != menu) closeStep_ = 0;
  bool shouldClose = menu == closing || (menu == closed && page == 0 && next == int(PbMode::Close));
  if (closeStep_ == 0 && shouldClose) {
    closeStep_ = 1;
    Run(Close());
  } else if (menu == closed && closeStep_ > 0) {
    if (closeStep_ == 1) closeStep_ = 2;
    else if (page == 0 && next == 0) closeStep_ = 0;
  }
}

Task PbTop::Close() {
  isClosing_ = true;
  auto closing = AnimationEx::Replay(*animation_, -1);
  co_await AsWait(closing);
  GetObject().SetActive(false);
}

// ---- the buttons

void PbTop::Open(PbMode page) {
  if (isClosing_) return;
  canvasGroup_->Alpha = 0;
  WriteMessage(Game::PbRequest{.Mode = page});
}
void PbTop::OnMapButtonClick() { Open(PbMode::Map); }
void PbTop::OnKotodamaButtonClick() { Open(PbMode::Kotodama); }
void PbTop::OnPresentButtonClick() { Open(PbMode::Item); }
void PbTop::OnReportButtonClick() { Open(PbMode::Report); }
void PbTop::OnRegulationButtonClick() { Open(PbMode::Regulation); }
void PbTop::OnSystemButtonClick() { Open(PbMode::System); }
void PbTop::OnBackLogClick() {
  if (isClosing_) return;
  Open(PbMode::Backlog);
  GetObject().SetActive(false);
}

void PbTop::OnBackClick() {
  if (isClosing_) return;
  BookPage::Leave();
  if (auto room = GameViews::Find<TansakuView>()) room->DisableShootTime();
  ResourceCache::ReleaseAll();
}

void PbTop::OnAutoFeedClick() {
  if (isClosing_) return;
  AutoButton->Fire();
  OnBackClick();
}

void PbTop::OnViewButtonClick() {
  if (isClosing_) return;
  Enable({View}, false);
  WriteMessage(Game::HideWindowRequest{.Hide = true});
  BookPage::Leave();
}

void PbTop::OnHelpButtonClick() {
  if (isClosing_) return;
  Enable({Help}, false);
  if (isSurvival_) WriteMessage(Game::SurVivalActionSelectRequest{.HelpRequest = true});
  else WriteMessage(Game::HelpRequest{.Open = true});
  BookPage::Leave();
}

void PbTop::QuitApplication() {
  if (!isClosing_) QuitPage::Ask();
}

}  // namespace Kas
