#pragma once

#include "input/LongPress.h"
#include "input/TouchAreaHandler.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// The controls of title 2's prize machine: for the stake, for the crank, and for leaving. The core draws the machine
/// and its prizes.
class Ka2LotterboxView : public CoreModeView<&Game::UpdateFrame::Ka2Lotterbox> {
 public:
  FIELD(Ref<TouchArea>, TouchAreaBet);
  FIELD(Ref<TouchAreaHandler>, Screen);  // a long touch skips the presentation of a prize

  SETTING(bool, LogEnabled, false);

  METHOD(OnButtonPlay);
  METHOD(OnButtonResetClick);
  METHOD(OnButtonExitClick);

 private:
  enum Mode {  // the core's numbers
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

  LongPress betPress_{0.2};  // a short press bets once, a long one again in every frame
};

}  // namespace Kas
