#pragma once

#include "input/CommandRequesters.h"
#include "input/TouchAreaHandler.h"
#include "ui/BaseGameView.h"
#include "ui/widgets/PoolBehaviour.h"

namespace Kas {

/// Over the sheet that tells how the Hearing went, which the core draws. Each of its parts can be looked at.
class Ka2ResultView : public BaseGameView<enum GameKa2::Ka2AdvResult::Mode> {
 public:
  FIELD(Ref<TouchAreaHandler>, TouchHandler);  // held, it hurries the marks
  FIELD(Ref<CursorToTouch>, Top);              // holds the parts' buttons
  FIELD(Ref<PoolBehaviour>, ButtonBase);
  FIELD(Ref<Object>, NextButton);

  SETTING(bool, LogEnabled, false);

  METHOD(OnNextButtonClick);

 private:
  using Mode = enum GameKa2::Ka2AdvResult::Mode;

  Mode GetMode(const Game::UpdateFrame& frame) override { return frame.Ka2AdvResult.Mode; }
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void ExitMode(Mode mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame&) override { gameViewState_.Active = mode_ != Mode::EResultStateInit; }
  void Process(Mode mode, const Game::UpdateFrame& frame) override;

  void MakeButtons(int count);

  bool reserveEnter_ = false;  // a part was chosen in the last frame
};

}  // namespace Kas
