#pragma once

#include "input/TouchAreaHandler.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// The bell code between two cars: two bells and a lamp on the beat, and at the end the code itself, by arrows.
class Ka2PtaView : public CoreModeView<&Game::UpdateFrame::Ka2HsTrial> {
 public:
  FIELD(Ref<Object>, GameModeUi);
  FIELD(Ref<TouchAreaHandler>, TouchHandler);
  FIELD(Ref<TouchAreaHandler>, ShootHundler);
  FIELD(Ref<TouchAreaHandler>, FeverHundler);
  FIELD(Ref<Object>, Fever);  // seen only where the game begins with a lamp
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
