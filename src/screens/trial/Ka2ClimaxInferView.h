#pragma once

#include "input/TouchArea.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// Tilda's drawings of the evening, some of which are missing. The core shows and judges them; this screen sends it
/// what the finger does.
class Ka2ClimaxInferView : public BaseGameView<int> {
 public:
  FIELD(Ref<TouchAreaSingle>, TouchArea);

  SETTING(bool, LogEnabled, false);

  METHOD(OnLeftPanelClick);
  METHOD(OnRightPanelClick);

 private:
  /// The core's modes in which this screen does something. In its many other modes, the player only watches.
  enum Mode { None = -1, Loading, SelectCell = 6, CheckAnswer, Finish = 200, NextCheck = 305, WaitForFlash3 = 325 };
  using Request = GameKa2::Ka2UpdateClimaxInferRequest;

  int GetMode(const Game::UpdateFrame& frame) override;
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame&) override { gameViewState_.Active = mode_ != None; }
  void Process(int mode, const Game::UpdateFrame& frame) override;
  void HandleTouch(Request& request);
  void AdvanceText();

  Vector2 prevDrag_;  // how far the drag had come in the last frame
  bool prevDragging_ = false;
};

}  // namespace Kas
