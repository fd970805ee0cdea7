#pragma once

#include "input/LongPress.h"
#include "input/TouchArea.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// The controls of title 1's prize machine: for the stake, for the cord, and for leaving. The core draws the machine
/// and its prizes.
class LotterboxView : public CoreModeView<&Game::UpdateFrame::Lotterbox> {
 public:
  FIELD(Ref<TouchArea>, TouchAreaBet);
  FIELD(std::vector<Ref<Object>>, Buttons);

  SETTING(bool, LogEnabled, false);

  METHOD(OnButtonPlay);
  METHOD(OnButtonResetClick);
  METHOD(OnButtonExitClick);

  void Created() override;

 private:
  enum Mode { Closed = 0, Open = 20 };

  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;

  LongPress betPress_{0.2};  // a short press bets once, a long one again in every frame
};

}  // namespace Kas
