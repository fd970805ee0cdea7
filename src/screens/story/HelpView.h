#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// Title 1's help: what the core explains now, and, behind it, what holds always.
class HelpView : public BaseGameView<enum Game::Ka1HsSystemGuideFra::Mode> {
 public:
  FIELD(Ref<Object>, Help);
  FIELD(Ref<Object>, Header);  // over what holds always
  FIELD(Ref<Label>, PresentDetailText);
  FIELD(Ref<Kas::ScrollView>, ScrollRect);

  SETTING(bool, LogEnabled, false);

  METHOD(SwitchView);
  void SetMessage(const std::string& text);

 private:
  using Mode = enum Game::Ka1HsSystemGuideFra::Mode;
  Mode GetMode(const Game::UpdateFrame& frame) override { return frame.Ka1HsSystemGuideFra.Mode; }
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void ShowBackButton() override;

  std::string message_;
  bool isGeneral_ = false;
};

}  // namespace Kas
