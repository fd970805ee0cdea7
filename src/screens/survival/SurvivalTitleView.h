#pragma once

#include "ui/BaseGameView.h"

namespace Kas {

/// The survival mode's title: its menu, the language, and two questions about a game that is there already. The core
/// decides what the answers' numbers mean; 2 goes on with the saved one.
class SurvivalTitleView : public CoreModeView<&Game::UpdateFrame::SurvivalTitle> {
 public:
  FIELD(Ref<Object>, TopMenu);
  FIELD(Ref<Object>, AskLanguage);
  FIELD(Ref<Object>, AskTakeSave);
  FIELD(Ref<Object>, AskLostSave);

  SETTING(bool, ItemMax, false);        // asks the core for all things
  SETTING(bool, ForceContinue, false);  // without the player

  METHOD(OnButtonClick, Object& button);

 protected:
  enum class Part { None, Between, Entering, Menu, Language, TakeSave, LoseSave, Leaving };
  /// What the core's mode means.
  virtual Part GetPart(int mode) const;
  virtual void Tell(Part part, int selected, bool isNew);

  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame&) override;

 private:
  void Process(int mode, const Game::UpdateFrame& frame) override;

  int selected_ = 0;
};

/// The second title's core hears of the menu and of each question in fields of their own.
class Ka2SurvivalTitleView : public SurvivalTitleView {
  Part GetPart(int mode) const override;
  void Tell(Part part, int selected, bool isNew) override;
  int GetMode(const Game::UpdateFrame& frame) override { return int(frame.Ka2SurvivalTitle.Mode); }
  void BeforeProcess(const Game::UpdateFrame& frame) override;
};

}  // namespace Kas
