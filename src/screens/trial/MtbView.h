#pragma once

#include "input/TouchAreaHandler.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// Title 1's rhythm game: touches of the picture and of the buttons for strike and breath become the core's controls.
class MtbView : public CoreModeView<&Game::UpdateFrame::TrialData> {
 public:
  FIELD(Ref<TouchAreaHandler>, TouchHandler);
  FIELD(Ref<TouchAreaHandler>, ShootHundler);
  FIELD(Ref<TouchAreaHandler>, FeverHundler);  // visible only if the core allows it

  SETTING(bool, LogEnabled, false);
  SETTING(bool, OnePunch, false);  // for developers
  SETTING(bool, Immortal, false);
  SETTING(bool, SkipGame, false);
  SETTING(float, ButtonSize, 100);  // percent

  void Created() override;

 private:
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void ExitMode(Mode mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;
};

}  // namespace Kas
