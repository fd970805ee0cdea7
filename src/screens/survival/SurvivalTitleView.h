#pragma once

#include "ui/BaseGameView.h"

namespace Kas {

/// The survival mode's title: its menu, and two questions about a game that is there already. The core decides what the
/// answers' numbers mean; 2 goes on with the saved one.
class SurvivalTitleView : public BaseGameView<int> {
 public:
  FIELD(Ref<Object>, TopMenu);
  FIELD(Ref<Object>, AskTakeSave);
  FIELD(Ref<Object>, AskLostSave);

  SETTING(bool, ItemMax, false);        // asks the core for all things
  SETTING(bool, ForceContinue, false);  // without the player

  METHOD(OnButtonClick, Object& button);

 private:
  enum class Part { None, Entering, Menu, Language, TakeSave, LoseSave, Leaving };
  static Part GetPart(int mode);

  int GetMode(const Game::UpdateFrame& frame) override;
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;

  int selected_ = 0;
};

}  // namespace Kas
