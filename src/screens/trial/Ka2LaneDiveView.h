#pragma once

#include "input/TouchArea.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// The controls for the work trolley's ride downhill: a stick appears where the finger goes down, and buttons brake,
/// accelerate and jump.
class Ka2LaneDiveView : public BaseGameView<int> {
 public:
  FIELD(Ref<TouchAreaSingle>, TouchArea);
  FIELD(Ref<TouchAreaSingle>, AccelButton);
  FIELD(Ref<TouchAreaSingle>, BrakeButton);
  FIELD(Ref<TouchAreaSingle>, JumpButton);
  FIELD(Ref<Rect>, JoyPad);
  FIELD(Ref<Rect>, JoyPadStick);  // moves within it
  FIELD(Ref<Rect>, Resting);      // shows where the stick is, until a finger comes down

  SETTING(bool, LogEnabled, false);

 private:
  enum Mode { None, Opening = 140, Play = 142, Last = 145 };

  int GetMode(const Game::UpdateFrame& frame) override;
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame&) override { gameViewState_.Active = mode_ != None; }
  void Process(int mode, const Game::UpdateFrame& frame) override;
  void Steer();
};

}  // namespace Kas
