#pragma once

#include "ui/AndroidBackKeyHandler.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// Lets the back key answer the question that SequenceView has opened, but only while the core waits for the answer.
class Ka1SystemDialogView : public BaseGameView<enum Game::Ka1SystemDialog::Mode> {
 public:
  FIELD(Ref<AndroidBackKeyHandler>, BackKeyHandler);

  SETTING(bool, LogEnabled, false);

  void Created() override;

 private:
  using Mode = enum Game::Ka1SystemDialog::Mode;
  Mode GetMode(const Game::UpdateFrame& frame) override { return frame.Ka1SystemDialog.Mode; }
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame&) override { gameViewState_.Active = int(mode_) != 0; }
};

}  // namespace Kas
