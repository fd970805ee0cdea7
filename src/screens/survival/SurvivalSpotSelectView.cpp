#include "screens/survival/SurvivalSpotSelectView.h"

#include "core/CoreFrame.h"
#include "core/Requests.h"
#include "core/Util.h"
#include "engine/ui/EventSystem.h"

namespace Kas {

REGISTER(SurvivalSpotSelectView);
REGISTER(Ka2SurvivalSpotSelectView);

void SurvivalSpotSelectView::Created() {
  BaseGameView::Created();
  goButtons_ = GoButtons->GetAllInChildren<Button>();
  for (auto& button : goButtons_) button->GetObject().SetActive(false);
}

void SurvivalSpotSelectView::BeforeProcess(const Game::UpdateFrame&) {
  constexpr int opening = 205, closing = 210;
  bool wasActive = std::exchange(gameViewState_.Active, mode_ >= opening && mode_ < closing);
  if (gameViewState_.Active && !wasActive) Open();
  SendRequest(std::exchange(selectedId_, 0));
}

void SurvivalSpotSelectView::SendRequest(int id) { WriteMessage(Game::SurvivalSpotSelectRequest{.Id = id}); }

void Ka2SurvivalSpotSelectView::SendRequest(int id) {
  if (gameViewState_.Active) WriteMessage(GameKa2::Ka2UpdateSurvivalSpotSelectRequest{.Id = id});
}

void SurvivalSpotSelectView::Open() {
  gameViewState_.AppBrowserState.ShowCurtain = true;
  HideMenuButton();
  for (auto& button : goButtons_) button->GetObject().SetActive(button == goButtons_[0]);
  if (!goButtons_.empty()) EventSystem::OfferFocus(goButtons_[0]->GetObject());
}

void SurvivalSpotSelectView::OnSpotButtonClick(Object& spot) {
  selectedId_ = Util::GetId(spot);
  for (auto& button : goButtons_) {
    auto& object = button->GetObject();
    object.SetActive(object.Name.find(std::to_string(selectedId_)) != std::string::npos);
  }
}

void SurvivalSpotSelectView::OnGoButtonClick() { CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuEnter); }

}  // namespace Kas
