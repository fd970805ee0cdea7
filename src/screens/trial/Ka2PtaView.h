#pragma once

#include "input/TouchAreaHandler.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// The bell code between two cars: two bells and a lamp on the beat, and at the end the code itself, by arrows.
class Ka2PtaView : public BaseGameView<enum GameKa2::Ka2HsTrial::Mode> {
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
  using Mode = enum GameKa2::Ka2HsTrial::Mode;
  Mode GetMode(const Game::UpdateFrame& frame) override { return frame.Ka2HsTrial.Mode; }
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void ExitMode(Mode mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;
  bool AreContentsShown() const override { return gameViewState_.Active || ViewContents->Group->Alpha > 0; }
  void PressArrow();
};

}  // namespace Kas
