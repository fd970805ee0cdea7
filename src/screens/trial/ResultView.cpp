#include "screens/trial/ResultView.h"

#include "core/AppUtil.h"
#include "core/CoreFrame.h"
#include "protocol/Handlers.h"
#include "ui/GameViews.h"

namespace Kas {

REGISTER(ResultView);

using enum Game::KaCtrl;

static const bool onInfo = Handlers::On<Game::ResultInfo>([](auto& info) { GameViews::Get<ResultView>().Init(info); });

void ResultView::Created() {
  BaseGameView::Created();
  BuButtons->DeActivateUi();
}

void ResultView::Init(const Game::ResultInfo& info) {
  constexpr float distance = 72;
  float left = AppUtil::NativeToUiPosition(info.NavigationPositonLeftX, 0).X - distance;
  float right = AppUtil::NativeToUiPosition(info.NavigationPositonRightX, 0).X + distance;
  Prev->Get<Rect>()->Position.X = left;
  Next->Get<Rect>()->Position.X = right;
  BuButtons->GetRect().Position.X = (left + right) / 2;
  isHiScore_ = info.IsHiscore;
}

void ResultView::BeforeProcess(const Game::UpdateFrame& frame) {
  int phase = frame.UpdateResult.Phase;
  if (frame.ScriptData.ResultMode == 0 && mode_ == 0 && !(isHiScore_ && phase != 0)) {
    isAway_ |= std::exchange(gameViewState_.Active, false);  // the core may come back to the same page, or never
    return;
  }
  isAway_ = false;
  gameViewState_.Active = true;
  constexpr int closing[] = {9, 11, 12, 13};
  if (std::find(std::begin(closing), std::end(closing), mode_) != std::end(closing)) Close();
  else Show(phase);
  if (TouchArea->Pushed) CoreFrame::PushKeyControl(CtrlTrialSpeedUp);
}

void ResultView::Show(int phase) {
  constexpr int allStamped = 20;
  if (mode_ == Opening) {
    ViewContents->Show();
    BuButtons->Hide();  // of pages that were never closed
  }
  if (mode_ == Stamping && state_ < 2) {
    Enter->SetActive(phase == allStamped && !isHiScore_);
    if (phase != allStamped) return;
    if (!isHiScore_) BuButtons->Show();
    state_ = 2;
  }
  if (mode_ == Reading && state_++ == 0 && isHiScore_) {
    ViewContents->Show();
    Enter->SetActive(false);
    BuButtons->Show();
    gameViewState_.AppBrowserState.ShowBackButton = [this] { OnEnterClick(); };
  }
}

void ResultView::Close() {
  BuButtons->Hide();
  ViewContents->Hide();
  gameViewState_.Active = false;
  gameViewState_.AppBrowserState.ShowBackButton = nullptr;
  state_ = 0;
}

void ResultView::OnPrevPhaseClick() { CoreFrame::PushKeyControl(CtrlMenuLeft); }
void ResultView::OnNextPhaseClick() { CoreFrame::PushKeyControl(CtrlMenuRight); }

void ResultView::OnEnterClick() {
  switch (mode_) {
    case 5:
      return CoreFrame::PushKeyControl(isHiScore_ ? CtrlMenuEnter : CtrlMenuBack);
    case 6:
      return CoreFrame::PushKeyControl(isHiScore_ ? CtrlMenuBack : CtrlMenuEnter);
    case 8:
      return CoreFrame::PushKeyControl(CtrlMenuEnter);
  }
}

}  // namespace Kas
