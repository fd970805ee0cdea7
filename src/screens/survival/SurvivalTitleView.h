#pragma once

#include "ui/BaseGameView.h"

namespace Kas {

/// The survival mode's title page: its menu, the choice of a language, and two questions about an existing saved game.
/// The core decides what the answers' numbers mean; 2 continues the saved game.
class SurvivalTitleView : public CoreModeView<&Game::UpdateFrame::SurvivalTitle> {
 public:
  FIELD(Ref<Object>, TopMenu);
  FIELD(Ref<Object>, AskLanguage);
  FIELD(Ref<Object>, AskTakeSave);
  FIELD(Ref<Object>, AskLostSave);

  SETTING(bool, ItemMax, false);        // asks the core for all things
  SETTING(bool, ForceContinue, false);  // continues the saved game, without a tap

  METHOD(OnButtonClick, Object& button);

 protected:
  enum class Part { None, Between, Entering, Menu, Language, TakeSave, LoseSave, Leaving };
  /// Returns the part of the page that the core's mode stands for.
  virtual Part GetPart(int mode) const;
  virtual void SendRequest(Part part, int selected, bool isNew);

  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame&) override;

 private:
  void Process(int mode, const Game::UpdateFrame& frame) override;

  int selected_ = 0;
};

/// For title 2's core, the menu and each question have separate fields in the request.
class Ka2SurvivalTitleView : public SurvivalTitleView {
  Part GetPart(int mode) const override;
  void SendRequest(Part part, int selected, bool isNew) override;
  int GetMode(const Game::UpdateFrame& frame) override { return int(frame.Ka2SurvivalTitle.Mode); }
  void BeforeProcess(const Game::UpdateFrame& frame) override;
};

}  // namespace Kas
