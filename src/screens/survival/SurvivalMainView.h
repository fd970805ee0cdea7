#pragma once

#include "ui/BaseGameView.h"

namespace Kas {

/// Controls what surrounds the survival mode's own screens: the menu button, and a curtain when the day changes.
class SurvivalMainView : public BaseGameView<int> {
 public:
  SETTING(bool, LogEnabled, false);

 private:
  int GetMode(const Game::UpdateFrame& frame) override { return frame.ScriptCtr.SurvivalMode; }
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;
};

}  // namespace Kas
