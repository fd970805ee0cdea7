#pragma once

#include "input/TouchArea.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// Over the Hearing's debate, which the core draws: what is held to slow it down or to hurry it on, and the buttons
/// around it.
class Ka2GironView : public BaseGameView<enum GameKa2::Ka2HsTrial::Mode> {
 public:
  FIELD(Ref<TouchArea>, Concentrate);
  FIELD(Ref<TouchArea>, Skip);

  SETTING(bool, LogEnabled, false);

 private:
  using Mode = enum GameKa2::Ka2HsTrial::Mode;
  Mode GetMode(const Game::UpdateFrame& frame) override { return frame.Ka2HsTrial.Mode; }
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;
  void ShowButtons(const Game::UpdateFrame& frame);
};

}  // namespace Kas
