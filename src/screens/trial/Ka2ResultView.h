#pragma once

#include "input/CommandRequesters.h"
#include "input/TouchAreaHandler.h"
#include "ui/BaseGameView.h"
#include "ui/widgets/PoolBehaviour.h"

namespace Kas {

/// The controls for the result sheet of the Hearing, which the core draws. A button for each part shows its details.
class Ka2ResultView : public CoreModeView<&Game::UpdateFrame::Ka2AdvResult> {
 public:
  FIELD(Ref<TouchAreaHandler>, TouchHandler);  // a held touch makes the grades appear faster
  FIELD(Ref<CursorToTouch>, Top);              // holds the parts' buttons
  FIELD(Ref<PoolBehaviour>, ButtonBase);
  FIELD(Ref<Object>, NextButton);

  SETTING(bool, LogEnabled, false);

  METHOD(OnNextButtonClick);

 private:
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void ExitMode(Mode mode, const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;

  void MakeButtons(int count);

  bool reserveEnter_ = false;  // a part was chosen in the last frame
};

}  // namespace Kas
