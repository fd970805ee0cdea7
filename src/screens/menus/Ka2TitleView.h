#pragma once

#include "engine/ui/Button.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// Title 2's title screen. It waits for a tap, then shows a menu. The core draws the picture.
class Ka2TitleView : public CoreModeView<&Game::UpdateFrame::Ka2HsTitle> {
 public:
  FIELD(Ref<Object>, StartButton);
  FIELD(Ref<Object>, SelectButtons);  // holds the menu's buttons, whose names contain their numbers
  FIELD(Ref<Button>, Continue);       // one of these buttons

  SETTING(bool, LogEnabled, false);
  SETTING(int, AutoSelect, 0);  // if above 0, the button with this number is chosen without a tap

  METHOD(OnStartButtonClick);
  METHOD(OnSelectButtonClick, Object& button);

  void Created() override;

 private:
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void ExitMode(Mode mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;

  int select_ = 0;  // the button chosen since the last request, or 0
  int lastButton_ = -1;
};

}  // namespace Kas
