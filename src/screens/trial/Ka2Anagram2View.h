#pragma once

#include "engine/ui/Toggle.h"
#include "input/TouchArea.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// The old list of stops, mirrored in the other car's dark pane: the finger hits letters for as long as it is down.
class Ka2Anagram2View : public CoreModeView<&Game::UpdateFrame::Ka2HsTrial> {
 public:
  FIELD(Ref<Kas::TouchArea>, TouchArea);
  FIELD(Ref<Kas::TouchArea>, Concentrate);
  FIELD(Ref<Kas::TouchArea>, Skip);
  FIELD(Ref<Toggle>, Hint);  // shows itself whether it is on

  SETTING(bool, LogEnabled, false);

  METHOD(OnButtonHintClick);

 private:
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;
  bool AreContentsShown() const override { return gameViewState_.Active || ViewContents->Group->Alpha > 0; }
  void FollowHint();

  bool isHinted_ = false, isHintPressed_ = false;
};

}  // namespace Kas
