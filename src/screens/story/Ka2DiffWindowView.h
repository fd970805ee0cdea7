#pragma once

#include "screens/parts/Ka2Dialog.h"
#include "ui/BaseGameView.h"
#include "ui/widgets/ChoiceButton.h"

namespace Kas {

/// Lets the player choose how difficult title 2's games are, separately for reasoning and for action.
class Ka2DiffWindowView : public CoreModeView<&Game::UpdateFrame::Ka2Diff_Window> {
 public:
  FIELD(Ref<Ka2Dialog>, Dialog);                           // its text describes the last choice
  FIELD(std::vector<Ref<SelectButton>>, SelectInference);  // indexed by difficulty
  FIELD(std::vector<Ref<SelectButton>>, SelectAction);

  SETTING(bool, LogEnabled, false);

  METHOD(OnInferenceClick, const Ref<SelectButton>& button);
  METHOD(OnActionClick, const Ref<SelectButton>& button);
  METHOD(OnOkClick);

 private:
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;
  bool AreContentsShown() const override { return gameViewState_.Active || Dialog->IsShown(); }

  int selectInference_ = 0, selectAction_ = 0;  // chosen since the last request, or 0
};

}  // namespace Kas
