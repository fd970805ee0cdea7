#pragma once

#include "input/TouchArea.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// The choice of the culprit: the player moves along the core's row of suspects, by buttons or swipes, and decides.
class CriminalView : public BaseGameView<int> {
 public:
  FIELD(Ref<Kas::TouchArea>, TouchArea);  // for swipes
  FIELD(Ref<Kas::TouchArea>, TouchAreaEnter);
  FIELD(Ref<Kas::TouchArea>, TouchAreaSelectLeft);
  FIELD(Ref<Kas::TouchArea>, TouchAreaSelectRight);

  SETTING(bool, LogEnabled, false);
  SETTING(int, FlickThresholdLength, 20);
  SETTING(float, FlickThresholdSecond, 1);

  void Created() override;

 protected:
  void HandleInput();

 private:
  enum Mode { Initializing, Normal };

  int GetMode(const Game::UpdateFrame& frame) override;
  void EnterMode(int, const Game::UpdateFrame&) override { enterFrames_ = 0; }
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  bool AreContentsShown() const override { return mode_ == Normal; }

  bool Swipe();
  bool IsEnterTapped();

  bool hasSwiped_ = false;  // only one swipe counts for each press
  int enterFrames_ = 0;     // number of frames for which TouchAreaEnter has been pressed
};

}  // namespace Kas
