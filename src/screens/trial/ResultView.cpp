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
  bool isOpen = frame.ScriptData.ResultMode != 0 || mode_ != 0 || (isHiScore_ && phase != 0);
  constexpr int closing[] = {9, 11, 12, 13};
  bool isClosing = std::find(std::begin(closing), std::end(closing), mode_) != std::end(closing);
  isOpen && !isClosing ? Show(phase) : Close();
  if (isOpen && TouchArea->Pushed) CoreFrame::PushKeyControl(CtrlTrialSpeedUp);
}

/// Sets everything in each of the core's steps, since a core may have skipped the earlier ones.
void ResultView::Show(int phase) {
  constexpr int allStamped = 20;
  gameViewState_.Active = true;
  if (mode_ < Opening || mode_ > Last) return;
  if (mode_ > Stamping || (mode_ == Stamping && phase == allStamped)) state_ = 1;
  ViewContents->Show();
  state_ > 0 ? BuButtons->Show() : BuButtons->Hide();
  Enter->SetActive(!isHiScore_);
  auto& back = gameViewState_.AppBrowserState.ShowBackButton;
  back = nullptr;
  if (isHiScore_ && mode_ >= Reading) back = [this] { OnEnterClick(); };
}

void ResultView::Close() {
  BuButtons->Hide();
  ViewContents->Hide();
  gameViewState_.Active = false;
  gameViewState_.AppBrowserState.ShowBackButton = nullptr;  // for a core that doesn't leave the sheet at once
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
