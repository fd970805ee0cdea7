#pragma once

#include "input/TouchArea.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// While the core shows how people get on with each other, a tap anywhere goes on.
class SurvivalCompatibilityView : public BaseGameView<int> {
 public:
  FIELD(Ref<Kas::TouchArea>, TouchArea);

 private:
  int GetMode(const Game::UpdateFrame& frame) override { return frame.ScriptCtr.SurvivalMode; }
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;

  bool pushing_ = false;
};

}  // namespace Kas
