#pragma once

#include "input/TouchArea.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// The controls for the Hearing's debate, which the core draws: one held area slows it down, another speeds it up.
class Ka2GironView : public CoreModeView<&Game::UpdateFrame::Ka2HsTrial> {
 public:
  FIELD(Ref<TouchArea>, Concentrate);
  FIELD(Ref<TouchArea>, Skip);

  SETTING(bool, LogEnabled, false);

 private:
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;
  void ShowButtons(const Game::UpdateFrame& frame);
};

}  // namespace Kas
