#pragma once

#include "screens/parts/Ka2Dialog.h"
#include "ui/BaseGameView.h"
#include "ui/widgets/ImageWidgets.h"

namespace Kas {

/// Asks what the second title's core wants to know: yes or no, perhaps for a price in tokens.
class Ka2CheckWindowView : public CoreModeView<&Game::UpdateFrame::Ka2CheckWindow> {
 public:
  FIELD(Ref<Ka2Dialog>, YesNoLessThan4Lines);
  FIELD(Ref<Ka2Dialog>, YesNoGreaterThan5Lines);
  FIELD(Ref<Ka2Dialog>, LackOfMedals);
  FIELD(Ref<Object>, MedalInfo);  // one of the labels, and the number
  FIELD(Ref<ImageNumber>, MedalNumber);
  FIELD(Ref<Object>, ShortageMedalLabel);
  FIELD(Ref<Object>, RequiredMedalLabel);

  SETTING(bool, LogEnabled, false);
  SETTING(int, AutoSelect, 0);  // above 0, the answer to everything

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

  Ref<Ka2Dialog> dialog_;  // the last one that was opened
  int select_ = 0;
};

}  // namespace Kas
