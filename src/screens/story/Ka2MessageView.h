#pragma once

#include "input/TouchAreaHandler.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// Turns touches on the story's picture into the core's controls: a tap advances the text, a long touch skips it. The
/// core draws the text.
class Ka2MessageView : public BaseGameView<int> {
 public:
  FIELD(Ref<Kas::TouchArea>, TouchArea);
  FIELD(Ref<TouchAreaHandler>, TouchHandler);

  SETTING(bool, AutoSkip, false);  // skips without a touch

 private:
  void Start() override { Run(MoveTouchArea()); }
  Task MoveTouchArea();

  void BeforeProcess(const Game::UpdateFrame&) override { gameViewState_.Active = true; }
  void Process(int mode, const Game::UpdateFrame& frame) override;
};

}  // namespace Kas
