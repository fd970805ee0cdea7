#pragma once

#include "input/LongPress.h"
#include "input/TouchArea.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// Title 1's prize machine: the stake, the cord, and the way out. The core draws it, and what comes out of it.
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

  LongPress bet_{0.2};  // one for a short press, or one in each frame
};

}  // namespace Kas
