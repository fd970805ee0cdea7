#include "screens/trial/Ka2SpotSelectView.h"

#include "core/GameSetting.h"
#include "core/Requests.h"

namespace Kas {

REGISTER(Ka2SpotSelectView);

void Ka2SpotSelectView::BeforeProcess(const Game::UpdateFrame&) {
  gameViewState_.Active =
      GameSetting::TouchEnabled && mode_ >= Mode::ModeSpotSelectIn && mode_ <= Mode::ModeSpotSelectMax;
  HangMenuButton();
}

void Ka2SpotSelectView::Process(Mode mode, const Game::UpdateFrame&) {
  GameKa2::Ka2UpdateSpotSelectRequest request;
  if (mode == Mode::ModeSpotSelectGame) {
    auto& area = *TouchHandler->TouchArea;
    area.AimByMouse();
    if (TouchHandler->IsDraged()) request = {.X = area.DragDelta.X, .Y = area.DragDelta.Y};
    if (TouchHandler->IsTaped && CoreFrame::SendClickPosition(area.CurrentPosition.X, area.CurrentPosition.Y))
      CoreFrame::PushKeyControl(Game::KaCtrl::CtrlShoot);
  }
  WriteMessage(request);
}

}  // namespace Kas
