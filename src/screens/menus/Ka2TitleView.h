#pragma once

#include "engine/ui/Button.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// The second title's title, which the core draws: a tap to begin with, then a menu.
class Ka2TitleView : public CoreModeView<&Game::UpdateFrame::Ka2HsTitle> {
 public:
  FIELD(Ref<Object>, StartButton);
  FIELD(Ref<Object>, SelectButtons);  // their names hold their numbers
  FIELD(Ref<Button>, Continue);       // one of them

  SETTING(bool, LogEnabled, false);
  SETTING(int, AutoSelect, 0);  // above 0, this is chosen without a tap

  METHOD(OnStartButtonClick);
  METHOD(OnSelectButtonClick, Object& button);

  void Created() override;

 private:
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void ExitMode(Mode mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;

  int select_ = 0;  // since the last request
  int lastButton_ = -1;
};

}  // namespace Kas
