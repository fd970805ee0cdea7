#include "screens/pocketbook/PocketbookView.h"

#include <algorithm>

#include "core/AppUtil.h"
#include "core/CoreFrame.h"
#include "engine/async/Finally.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Rect.h"
#include "ui/FrameState.h"

namespace Kas {

REGISTER(PocketbookView);

static constexpr int topPage = 0, systemPage = 6, optionPage = 10;
// Saving, loading, the options, and the way to the title
static constexpr int pagesAboveSystem[] = {7, 8, optionPage, 11, 15};

std::vector<PocketbookView::Page> PocketbookView::GetPages(bool isSelectMode) const {
  return {
      {topPage, PbTop, true},
      {1, Map, true},
      {3, isSelectMode ? PresentSelect : Present},
      {3, isSelectMode ? Present : PresentSelect},
      {2, isSelectMode ? KotodamaSelect : Kotodama},
      {2, isSelectMode ? Kotodama : KotodamaSelect},
      {9, Backlog},
      {systemPage, System},
      {optionPage, Option},
      {4, Report},
      {5, Regulation},
  };
}

void PocketbookView::BeforeProcess(const Game::UpdateFrame& frame) {
  bool isDrawing = AppUtil::IsSpfFlgTrue(frame.ScriptData.SpfFlg, Game::SCDATA_SPF_MESS_DRAW);
  keepsScreenOn_ = (Ka1State::IsAuto(frame) && isDrawing) || Ka1State::IsMiniGame(frame);
  gameViewState_.Active = frame.IsGameMain || Ka1State::IsPrizeMachineOpen(frame);
}

/// Whether the page covers the screen. Pages slide in from the right, and slide out again or disappear at once.
static bool FillsScreen(const GameViewChild& page) {
  auto group = page.GetObject().Get<CanvasGroup>();
  return page.GetObject().IsActiveInScene() && page.GetRect().AnchorMin.X <= 0 && (!group || group->Alpha > 0);
}

void PocketbookView::Process(int page, const Game::UpdateFrame& frame) {
  auto& buttons = gameViewState_.AppBrowserState;
  buttons.ShowMenuButton = ShowsMenuButton(frame);
  bool isChoosingPerson = frame.TrialData.Mode == Game::HsTrial::Mode::ModeCriminalSelectGame;
  buttons.HangsMenuButton = isChoosingPerson ? Mergeable<bool>(true) : Inherit;  // that screen sets no buttons itself
  if (std::exchange(openPage_, page) != page) Open(frame);
  bool isLeaving = page == topPage && frame.PbState.Next == int(Game::PbRequest::PbMode::Close);
  bool isSaving = page == systemPage && frame.ScriptCtr.MenuState == 1;  // after which the book is open again
  if ((!Ka1State::IsPocketbookOpen(frame) && !isSaving) || isLeaving) EndReading();
  else if (page == topPage && FillsScreen(*PbTop)) isReading_ = true;
  if (Ka1State::IsPocketbookOpen(frame) && !Ka1State::IsPageSettled(frame))
    buttons.ShowBackButton = nullptr;  // it belongs to a page that has disappeared before the core has left it
  bool isSystemBelow = std::ranges::find(pagesAboveSystem, page) != std::end(pagesAboveSystem);
  for (auto& [number, child, releasesBackButton] : GetPages(frame.PbState.IsSelectMode)) {
    auto& object = child->GetObject();
    if (!object.IsActive()) continue;
    if (object.IsActiveInScene()) {
      child->UpdateView(frame);
      if (number == page) UpdateFocus(object);
    }
    if (number == page || (number == systemPage && (isSystemBelow || System->IsClosing()))) continue;
    object.SetActive(false);
    if (releasesBackButton) HideBackButton();
  }
}

/// Some pages are partly transparent and show the core's picture, so Backdrop disappears once a page fills the screen.
void PocketbookView::LateUpdate() {
  auto fillsScreen = [](auto& page) { return FillsScreen(*page.Child); };
  bool isCovered = !isReading_ || std::ranges::any_of(GetPages(false), fillsScreen);
  if (Backdrop->IsActive() == isCovered) Backdrop->SetActive(!isCovered);
}

bool PocketbookView::ShowsMenuButton(const Game::UpdateFrame& frame) const {
  if (frame.ScriptCtr.MenuState != 0 || !frame.PbState.CanOpenPb) return false;
  int reasoningMode = int(frame.ClimaxInfer.Mode);
  if (reasoningMode == 300 || reasoningMode == 304) return true;
  return Ka1State::HasPocketbook(frame) && !Ka1State::IsPlayingScriptFlash(frame);
}

/// If two pages have the same number, GetPages lists the wanted one first.
void PocketbookView::Open(const Game::UpdateFrame& frame) {
  HideBackButton();  // it belonged to the last page
  if (openPage_ == topPage) OnBookOpened();
  for (auto& page : GetPages(frame.PbState.IsSelectMode)) {
    if (page.Number != openPage_) continue;
    if (page.Number == systemPage && System->IsClosing()) System->GetObject().SetActive(false);  // from the last visit
    page.Child->GetObject().SetActive(true);
    page.Child->Init(gameViewState_);
    return;
  }
}

void PocketbookView::PbCloseAndLeaveArea() { Run(LeaveArea()); }

/// If the map was opened without the first page, there is nothing else to close.
Task PocketbookView::LeaveArea() {
  auto& frame = CoreFrame::LastUpdateFrame;
  while (!PbTop->GetObject().IsActiveInScene()) {
    co_await NextFrame();
    if (frame && !Ka1State::IsPocketbookOpen(*frame)) co_return;
  }
  PbTop->OnBackClick();
  GetRect().Scale = {0, 0};  // hidden at once; its tasks run on
  Finally restore([self = Ref(*this)] {
    if (self) self->GetRect().Scale = {1, 1};
  });
  co_await Seconds(1);
  CoreFrame::PushKeyControl(Game::KaCtrl::CtrlLeaveArea);
}

}  // namespace Kas
