#pragma once

#include "ui/AndroidBackKeyHandler.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// Lets the back key answer the question that SequenceView has opened, but only while the core waits for the answer.
class Ka1SystemDialogView : public CoreModeView<&Game::UpdateFrame::Ka1SystemDialog> {
 public:
  FIELD(Ref<AndroidBackKeyHandler>, BackKeyHandler);

  SETTING(bool, LogEnabled, false);

  void Created() override;

 private:
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
};

}  // namespace Kas
