#include "screens/survival/SurvivalMainView.h"

#include "ui/FrameState.h"

namespace Kas {

REGISTER(SurvivalMainView);

void SurvivalMainView::BeforeProcess(const Game::UpdateFrame& frame) {
  gameViewState_.Active = frame.ScriptCtr.GameMode == 1 && !frame.TrialData.IsPelvaro;
}

void SurvivalMainView::Process(int, const Game::UpdateFrame& frame) {
  if (!frame.PbState.CanOpenPb || !Ka1State::HasPocketbook(frame) || ProcessMenu(frame, false)) return;
  bool canShowMenuButton =
      Ka1State::IsNormalWindowOpen(frame) || Ka1State::IsBlackWindowOpen(frame) || Ka1State::CanInvestigate(frame);
  gameViewState_.AppBrowserState.ShowMenuButton = canShowMenuButton;
  gameViewState_.AppBrowserState.ShowCurtain = Ka1State::IsSurvivalDayChanging(frame);
}

}  // namespace Kas
