#pragma once

#include "input/TouchArea.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// Over the debate, which the core draws: what is held to slow it down or to hurry it on, and the buttons around it.
class GironView : public CoreModeView<&Game::UpdateFrame::TrialData> {
 public:
  FIELD(Ref<TouchArea>, Concentrate);
  FIELD(Ref<TouchArea>, Skip);

  SETTING(bool, LogEnabled, false);
  SETTING(bool, TrialDead, false);  // for developers: the core ends the debate, one way or the other
  SETTING(bool, TrialTimeOver, false);
  SETTING(float, KotodamaSpeedFont, 2);    // told to the core at its start: how fast statements move,
  SETTING(float, KotodamaSpeedBullet, 4);  // and what is shot at them

 private:
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;
  void Debate(const Game::UpdateFrame& frame);
  void Talk(const Game::UpdateFrame& frame);
};

}  // namespace Kas
