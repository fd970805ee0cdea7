#pragma once

#include "engine/scene/Component.h"
#include "ui/IGameView.h"

namespace Kas {

/// Title 1's handbook. So far it only says when the button that opens it is there; its pages are still to come.
class PocketbookView : public Component, public IGameView {
 public:
  GameViewState& GetState() override { return gameViewState_; }
  void UpdateView(const Game::UpdateFrame& frame) override;

  static bool HavePocketBook(const Game::UpdateFrame& frame);

 private:
  GameViewState gameViewState_;
  int dispState_ = 0;  // the page that is open
};

}  // namespace Kas
