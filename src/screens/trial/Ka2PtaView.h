#pragma once

#include "input/TouchAreaHandler.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// Title 2's rhythm game, about a bell code between two cars. The player taps two bells and a lamp on the beat, and at
/// the end enters the code itself with arrows.
class Ka2PtaView : public CoreModeView<&Game::UpdateFrame::Ka2HsTrial> {
 public:
  FIELD(Ref<Object>, GameModeUi);
  FIELD(Ref<TouchAreaHandler>, TouchHandler);
  FIELD(Ref<TouchAreaHandler>, ShootHundler);
  FIELD(Ref<TouchAreaHandler>, FeverHundler);
  FIELD(Ref<Object>, Fever);  // the lamp; visible only if the core allows it when the game begins
  FIELD(Ref<Object>, LastModeUi);
  FIELD(Ref<TouchAreaHandler>, UpButtonHundler);
  FIELD(Ref<TouchAreaHandler>, DownButtonHundler);
  FIELD(Ref<TouchAreaHandler>, LeftButtonHundler);
  FIELD(Ref<TouchAreaHandler>, RightButtonHundler);

  SETTING(bool, LogEnabled, false);

 private:
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void ExitMode(Mode mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;
  bool AreContentsShown() const override { return gameViewState_.Active || ViewContents->Group->Alpha > 0; }
  void PressArrow();
};

}  // namespace Kas
