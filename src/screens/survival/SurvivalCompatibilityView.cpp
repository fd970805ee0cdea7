#include "screens/survival/SurvivalCompatibilityView.h"

#include "core/CoreFrame.h"

namespace Kas {

REGISTER(SurvivalCompatibilityView);

void SurvivalCompatibilityView::BeforeProcess(const Game::UpdateFrame&) {
  constexpr int opening = 400, closing = 430;
  gameViewState_.Active = mode_ >= opening && mode_ < closing;
  gameViewState_.AppBrowserState.ShowCurtain = true;
  HideMenuButton();
  if (!gameViewState_.Active) pushing_ = false;
}

void SurvivalCompatibilityView::Process(int, const Game::UpdateFrame&) {
  if (std::exchange(pushing_, TouchArea->Pushed) && !pushing_) CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuEnter);
}

}  // namespace Kas
