#pragma once

#include "input/TouchAreaHandler.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// The paper conductor walks through Tilda's exercise book: a drag anywhere moves him, also up and down the steps.
/// Phones have the stick on the left and the buttons on the right, tablets have both in the middle.
class Ka2QuenfoldView : public BaseGameView<int> {
 public:
  FIELD(Ref<TouchAreaHandler>, Screen);
  FIELD(Ref<TouchAreaHandler>, ButtonTouchArea);   // advances the text, on phones
  FIELD(Ref<TouchAreaHandler>, BlueButtonCenter);  // the same on tablets
  FIELD(Ref<Rect>, JoypadStick);
  FIELD(Ref<Rect>, JoypadStickForTablet);
  FIELD(Ref<Object>, ConpaneCenter);
  FIELD(Ref<Object>, ConpaneLeft);
  FIELD(Ref<Object>, ConpaneRight);

  SETTING(bool, LogEnabled, false);

  METHOD(OnActButtonClick);
  METHOD(OnStartButtonClick);
  METHOD(OnHelpButtonClick);

 private:
  enum Mode { FirstPlay = 30, SecondPlay, Paused = 100, Reading = 200, ButtonsOnly = 300 };

  int GetMode(const Game::UpdateFrame& frame) override;
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;
  float Walk();
  void AdvanceText(int mode);
};

}  // namespace Kas
