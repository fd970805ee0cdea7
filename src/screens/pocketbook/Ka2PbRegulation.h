#pragma once

#include "protocol/game_ka2/Pocketbook.h"
#include "ui/GameViewChild.h"
#include "ui/TapPause.h"

namespace Kas {

/// Title 2's page of rules. The core draws them; the buttons here lead to the previous and the next ones.
class Ka2PbRegulation : public Ka2PocketbookViewChild<enum GameKa2::Ka2PbRegulations::Mode> {
 public:
  METHOD(OnClickLeftItemButton);
  METHOD(OnClickRightItemButton);

  void Enabled() override;
  void UpdateView(const Game::UpdateFrame& frame) override { UpdateGame(frame); }

 private:
  using Mode = enum GameKa2::Ka2PbRegulations::Mode;
  Mode GetMode(const Game::UpdateFrame& frame) override;
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  BackButtonHandler::Predicate GetCanClickBackButton() override;
  void OnBackClick() override;

  TapPause pause_;
};

}  // namespace Kas
