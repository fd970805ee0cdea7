#pragma once

#include "screens/story/HelpSheet.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// Title 2's help, shown in front of the screen that it explains.
class Ka2HelpView : public CoreModeView<&Game::UpdateFrame::Ka2Help> {
 public:
  FIELD(Ref<HelpSheet>, Help);

  SETTING(bool, LogEnabled, false);

  METHOD(OnBackClick);
  void SetMessage(const std::string& text);

 private:
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void ShowBackButton() override;

  TapPause pause_{0.6};  // ignores the back button right after a new text has appeared
};

}  // namespace Kas
