#pragma once

#include "screens/parts/Ka2Dialog.h"
#include "ui/BaseGameView.h"
#include "ui/widgets/ImageWidgets.h"

namespace Kas {

/// Shows the yes-or-no questions of title 2's core, some of them with a price in tokens.
class Ka2CheckWindowView : public CoreModeView<&Game::UpdateFrame::Ka2CheckWindow> {
 public:
  FIELD(Ref<Ka2Dialog>, YesNoLessThan4Lines);
  FIELD(Ref<Ka2Dialog>, YesNoGreaterThan5Lines);
  FIELD(Ref<Ka2Dialog>, LackOfMedals);
  FIELD(Ref<Object>, MedalInfo);  // shows the number, with one of the labels below
  FIELD(Ref<ImageNumber>, MedalNumber);
  FIELD(Ref<Object>, ShortageMedalLabel);
  FIELD(Ref<Object>, RequiredMedalLabel);

  SETTING(bool, LogEnabled, false);
  SETTING(int, AutoSelect, 0);  // if above 0, this answer is given to every question

  METHOD(OnSelectClick, Object& button);
  METHOD(OnEnterClick);

 private:
  using Window = GameKa2::Ka2CheckWindow;

  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;
  bool AreContentsShown() const override;

  void Open(const Window& window);
  void ShowMedals(const Window& window);
  void Close();

  Ref<Ka2Dialog> dialog_;  // the dialog that was opened last
  int select_ = 0;
};

}  // namespace Kas
