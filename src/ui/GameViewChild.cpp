#include "ui/GameViewChild.h"

#include "ui/AppBrowser.h"

namespace Kas {

void BackButtonHandler::Init(GameViewState& state, Mergeable<BackAction> action, Predicate predicate, float maxAlpha) {
  gameViewState_ = &state;
  backButtonAction_ = std::move(action);
  predicate_ = std::move(predicate);
  UpdateAlpha(maxAlpha);
}

/// Does nothing before Init, which sets an alpha itself.
void BackButtonHandler::UpdateAlpha(float alpha) {
  if (gameViewState_) gameViewState_->AppBrowserState.BackButtonAlpha = alpha;
}

void BackButtonHandler::UpdateAction(const Game::UpdateFrame& frame) {
  if (!gameViewState_) return;
  auto& entry = gameViewState_->AppBrowserState.ShowBackButton;
  if (predicate_(frame)) entry = backButtonAction_;
  else entry = nullptr;
}

void GameViewChild::Init(GameViewState& state, float maxAlpha) {
  backButtonHandler_.Init(state, GetBackButtonAction(), GetCanClickBackButton(), maxAlpha);
}

void GameViewChild::OnBackClick() { AppBrowser::DefaultBackAction()(); }

Task GameViewChild::HideNextFrame() {
  co_await NextFrame();
  GetObject().SetActive(false);
}

}  // namespace Kas
