#pragma once

#include "screens/story/HelpSheet.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// Title 1's help, shown in front of the screen that it explains.
class HelpView : public CoreModeView<&Game::UpdateFrame::Ka1HsSystemGuideFra> {
 public:
  FIELD(Ref<HelpSheet>, Help);

  SETTING(bool, LogEnabled, false);

  METHOD(OnBackClick);
  void SetMessage(const std::string& text);

 private:
  Mode GetMode(const Game::UpdateFrame& frame) override;
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void ShowBackButton() override;
};

}  // namespace Kas
