#pragma once

#include "input/LongPress.h"
#include "input/TouchAreaHandler.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// Title 2's prize machine: the stake, the crank, and the way out. The core draws it, and what comes out of it.
class Ka2LotterboxView : public CoreModeView<&Game::UpdateFrame::Ka2Lotterbox> {
 public:
  FIELD(Ref<TouchArea>, TouchAreaBet);
  FIELD(Ref<TouchAreaHandler>, Screen);  // held, it passes over what comes out

  SETTING(bool, LogEnabled, false);

  METHOD(OnButtonPlay);
  METHOD(OnButtonResetClick);
  METHOD(OnButtonExitClick);

 private:
  enum Mode {  // as the core counts
    Closed = 0,
    Loading = 1,
    Opening = 10,
    Betting = 20,
    Drawing = 22,
    Prize = 26,
    LastPrize = 35,
    Leaving = 100
  };

  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;

  LongPress bet_{0.2};  // one for a short press, or one in each frame
};

}  // namespace Kas
