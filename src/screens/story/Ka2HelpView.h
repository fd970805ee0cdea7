#pragma once

#include "screens/story/HelpSheet.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// Title 2's help, over whatever it explains.
class Ka2HelpView : public BaseGameView<enum GameKa2::Ka2Help::Mode> {
 public:
  FIELD(Ref<HelpSheet>, Help);

  SETTING(bool, LogEnabled, false);

  METHOD(OnBackClick);
  void SetMessage(const std::string& text);

 private:
  using Mode = enum GameKa2::Ka2Help::Mode;
  Mode GetMode(const Game::UpdateFrame& frame) override { return frame.Ka2Help.Mode; }
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame&) override { gameViewState_.Active = int(mode_) > 0; }
  void ShowBackButton() override;

  TapPause pause_{0.6};  // after a new text
};

}  // namespace Kas
