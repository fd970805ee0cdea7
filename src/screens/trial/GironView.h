#pragma once

#include "input/TouchArea.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// The controls for a debate, which the core draws: one area slows it down while held, another speeds it up.
class GironView : public CoreModeView<&Game::UpdateFrame::TrialData> {
 public:
  FIELD(Ref<TouchArea>, Concentrate);
  FIELD(Ref<TouchArea>, Skip);

  SETTING(bool, LogEnabled, false);
  SETTING(bool, TrialDead, false);  // for developers: both make the core end the debate
  SETTING(bool, TrialTimeOver, false);
  SETTING(float, KotodamaSpeedFont, 2);    // sent to the core when it starts: the speed of statements
  SETTING(float, KotodamaSpeedBullet, 4);  // and that of bullets

 private:
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;
  void ProcessDebate(const Game::UpdateFrame& frame);
  void ProcessTalk(const Game::UpdateFrame& frame);
};

}  // namespace Kas
