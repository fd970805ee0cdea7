#include "screens/pocketbook/Ka2PocketbookView.h"

#include <algorithm>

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

std::vector<Ka2PocketbookView::Page> Ka2PocketbookView::GetPages() const {
  return {
      {{EPocketBookMenuTop}, Top},
      {{EPocketBookMenuSystem}, System},
  };
}

static const bool isTimeModeSet = ModelManager::GetTimeMode.Set([] {
  auto view = GameViews::Find<Ka2PocketbookView>();
  return view ? view->GetTimeMode() : 0;
});

int Ka2PocketbookView::GetTimeMode() const {
  constexpr int modes[] = {1, 2, 1, 2};
  return time_ >= 0 && size_t(time_) < std::size(modes) ? modes[time_] : 0;
}

void Ka2PocketbookView::BeforeProcess(const Game::UpdateFrame& frame) {
  keepsScreenOn_ = Ka2State::IsMessage(frame) ? Ka2State::IsAuto(frame) : Ka2State::IsPlayingScriptFlash(frame);
  time_ = AppUtil::GetWord(frame.Ka2ScriptData.WakData, Game::SCDATA_WAK_TIME);
  int page = frame.ScriptCtr.MenuState;
  bool hasBook = Ka2State::HasPocketbook(frame);
  gameViewState_.Active = hasBook && page != int(EPocketBookMenuNone);
  Contents->SetActive(gameViewState_.Active);
  if (hasBook) ShowPages(frame);
  if (page == int(EPocketBookMenuEnd)) gameViewState_.Active = false;
  if (!gameViewState_.Active) System->GetObject().SetActive(false);  // it would be there when the book opens again
}

/// The system's page closes by itself. It is told of every frame, since it waits for the end of a load.
void Ka2PocketbookView::ShowPages(const Game::UpdateFrame& frame) {
  gameViewState_.AppBrowserState.ShowBackButton = nullptr;
  auto number = PageNumber(frame.ScriptCtr.MenuState);
  if (std::exchange(openPage_, int(number)) != int(number)) Open(number);
  for (auto& [numbers, child] : GetPages()) {
    bool isOpen = std::find(numbers.begin(), numbers.end(), number) != numbers.end();
    bool isActive = child->GetObject().IsActive();
    if (child == System || (isActive && isOpen)) child->UpdateView(frame);
    else if (isActive) child->GetObject().SetActive(false);
    if (isActive && isOpen) AskForKeys(child->GetObject());
  }
}

void Ka2PocketbookView::Open(PageNumber number) {
  if (number == EPocketBookMenuTop) BeginReading();
  for (auto& [numbers, child] : GetPages()) {
    if (std::find(numbers.begin(), numbers.end(), number) == numbers.end()) continue;
    child->GetObject().SetActive(true);
    child->Init(gameViewState_);
  }
}

void Ka2PocketbookView::PbCloseAndLeaveArea() { Run(LeaveArea()); }

/// Whoever opened the map without the first page has nothing more to close.
Task Ka2PocketbookView::LeaveArea() {
  GetRect().Scale = {0, 0};  // hidden at once; its tasks run on
  Finally restore([self = Ref(*this)] {
    if (self) self->GetRect().Scale = {1, 1};
  });
  auto room = GameViews::Find<Ka2TansakuView>();
  co_await Seconds(1);
  Top->OnBackClick();
  if (room) room->DisableShootTime();
  co_await Seconds(1);
  CoreFrame::PushKeyControl(Game::KaCtrl::CtrlLeaveArea);
  if (room) room->DisableShootTime();
}

}  // namespace Kas
