#include "screens/pocketbook/Ka2PocketbookView.h"

#include "core/AppUtil.h"
#include "core/CoreFrame.h"
#include "engine/async/Finally.h"
#include "engine/ui/Rect.h"
#include "render/ModelManager.h"
#include "screens/story/Ka2TansakuView.h"
#include "ui/GameViews.h"

namespace Kas {

REGISTER(Ka2PocketbookView);

using enum GameKa2::Ka2PocketBook::Mode;

Ref<GameViewChild> Ka2PocketbookView::FindPage(PageNumber number) const {
  switch (number) {
    case EPocketBookMenuTop:
      return Top;
    case EPocketBookMenuMap:
      return Map;
    case EPocketBookMenuKotodama:
    case EPocketBookMenuKotodamaSelect:
      return Kotodama;
    case EPocketBookMenuPresent:
    case EPocketBookMenuPresentSelect:
    case EPocketBookMenuPresentSelectPet:
      return Present;
    case EPocketBookMenuReport:
      return Report;
    case EPocketBookMenuReportSkillEx:
      return ReportSkillEx;
    case EPocketBookMenuRegulations:
      return Regulation;
    case EPocketBookMenuPet:
      return Pet;
    case EPocketBookMenuSystem:
      return System;
    case EPocketBookMenuBacklog:
      return Backlog;
    default:
      return None;
  }
}

static const bool isTimeModeSet = ModelManager::GetTimeMode.Set([] {
  auto view = GameViews::Find<Ka2PocketbookView>();
  return view ? view->GetTimeMode() : 0;
});

int Ka2PocketbookView::GetTimeMode() const {
  constexpr int modes[] = {1, 2, 1, 2};
  return timeOfDay_ >= 0 && size_t(timeOfDay_) < std::size(modes) ? modes[timeOfDay_] : 0;
}

void Ka2PocketbookView::BeforeProcess(const Game::UpdateFrame& frame) {
  keepsScreenOn_ = Ka2State::IsMessage(frame) ? Ka2State::IsAuto(frame) : Ka2State::IsPlayingScriptFlash(frame);
  timeOfDay_ = AppUtil::GetWord(frame.Ka2ScriptData.WakData, Game::SCDATA_WAK_TIME);
  int page = frame.ScriptCtr.MenuState;
  bool hasBook = Ka2State::HasPocketbook(frame);
  gameViewState_.Active = hasBook && page != int(EPocketBookMenuNone);
  Contents->SetActive(gameViewState_.Active);
  if (hasBook) ShowPages(frame);
  if (page == int(EPocketBookMenuEnd)) gameViewState_.Active = false;
  if (gameViewState_.Active) return;
  System->GetObject().SetActive(false);  // else it would still be there when the book opens again
  if (openPage_ == int(EPocketBookMenuSystem)) openPage_ = -1;
}

/// The last page that is updated decides on the back button. The system page is updated in every frame and closes by
/// itself, since it has to wait for the end of a load.
void Ka2PocketbookView::ShowPages(const Game::UpdateFrame& frame) {
  gameViewState_.AppBrowserState.ShowBackButton = nullptr;
  int number = frame.ScriptCtr.MenuState;
  auto currentPage = FindPage(PageNumber(number));
  if (std::exchange(openPage_, number) != number && currentPage) Open(PageNumber(number), *currentPage);
  const Ref<GameViewChild> pages[] = {Top,           Map,        Kotodama, Present, Report,
                                      ReportSkillEx, Regulation, Pet,      System,  Backlog};
  for (auto& page : pages) {
    bool isActive = page->GetObject().IsActive();
    if (page == System || (isActive && page == currentPage)) page->UpdateView(frame);
    else if (isActive) page->GetObject().SetActive(false);
  }
  if (currentPage && currentPage->GetObject().IsActive()) UpdateFocus(currentPage->GetObject());
}

void Ka2PocketbookView::Open(PageNumber number, GameViewChild& page) {
  if (number == EPocketBookMenuTop) OnBookOpened();
  Kotodama->IsSelectMode = number == EPocketBookMenuKotodamaSelect;
  Present->IsSelect = number == EPocketBookMenuPresentSelect || number == EPocketBookMenuPresentSelectPet;
  page.GetObject().SetActive(false);  // stops whatever is still running from the last visit
  page.GetObject().SetActive(true);
  page.Init(gameViewState_);
}

void Ka2PocketbookView::PbCloseAndLeaveArea() { Run(LeaveArea()); }

/// If the map was opened without the first page, there is nothing else to close.
Task Ka2PocketbookView::LeaveArea() {
  GetRect().Scale = {0, 0};  // hidden at once; its tasks run on
  Finally restore([self = Ref(*this)] {
    if (self) self->GetRect().Scale = {1, 1};
  });
  auto room = GameViews::Find<Ka2TansakuView>();
  double deadline = Time::Game + 2;
  while (!Top->GetObject().IsActive() && Map->GetObject().IsActive() && Time::Game < deadline) co_await NextFrame();
  co_await Seconds(1);
  Top->OnBackClick();
  if (room) room->DisableShootTime();
  co_await Seconds(1);
  CoreFrame::PushKeyControl(Game::KaCtrl::CtrlLeaveArea);
  if (room) room->DisableShootTime();
}

}  // namespace Kas
