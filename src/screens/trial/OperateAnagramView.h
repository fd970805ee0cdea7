#pragma once

#include "input/TouchArea.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// The hidden word: letters drift past, and each press hits where the finger is.
class OperateAnagramView : public BaseGameView<int> {
 public:
  FIELD(Ref<Kas::TouchArea>, TouchArea);
  FIELD(Ref<Kas::TouchArea>, ConcentrateButton);
  FIELD(Ref<Kas::TouchArea>, FastForwardButton);

  SETTING(bool, LogEnbled, false);

  METHOD(OnMenuButtonPuched);

 private:
  enum Mode { Initializing, Normal };

  int GetMode(const Game::UpdateFrame& frame) override;
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void ExitMode(int mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  bool AreContentsShown() const override { return gameViewState_.Active || ViewContents->Group->Alpha > 0; }

  bool pushing_ = false;
  bool speedUp_ = false, concentrate_ = false;  // as they were in the last frame
};

}  // namespace Kas
