#pragma once

#include "engine/ui/Toggle.h"
#include "input/TouchArea.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// Title 2's game of the hidden word: letters are reflected in a dark window, and the finger hits them for as long as
/// it touches the screen.
class Ka2Anagram2View : public CoreModeView<&Game::UpdateFrame::Ka2HsTrial> {
 public:
  FIELD(Ref<Kas::TouchArea>, TouchArea);
  FIELD(Ref<Kas::TouchArea>, Concentrate);
  FIELD(Ref<Kas::TouchArea>, Skip);
  FIELD(Ref<Toggle>, Hint);  // its look shows whether the hint is on

  SETTING(bool, LogEnabled, false);

  METHOD(OnButtonHintClick);

 private:
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;
  bool AreContentsShown() const override { return gameViewState_.Active || ViewContents->Group->Alpha > 0; }
  void UpdateHint();

  bool isHinted_ = false, isHintPressed_ = false;
};

}  // namespace Kas
