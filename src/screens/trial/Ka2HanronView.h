#pragma once

#include "input/TouchArea.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// A duel of two people in a debate, shown as two lamps in the mist. A touch aims, a drag cuts through what the other
/// one says. The player chooses a lens for the lamp from a ring; the core calls a lens a sword. The core draws it all.
class Ka2HanronView : public CoreModeView<&Game::UpdateFrame::Ka2HsTrial> {
 public:
  FIELD(Ref<Kas::TouchArea>, TouchArea);
  FIELD(Ref<Kas::TouchArea>, Concentrate);
  FIELD(Ref<Kas::TouchArea>, Skip);
  FIELD(Ref<Object>, CircleSwordContainer);  // the ring: seven places, "Sword:0" to "Sword:6", and a back button

  SETTING(bool, LogEnabled, false);

  METHOD(OnSwordButtonClick, Object& button);
  METHOD(OnCircleBackClick);

  void Created() override;

 private:
  using Request = GameKa2::Ka2UpdateHanronRequest;

  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;
  void ProcessDuel(const Game::UpdateFrame& frame, Request& request);
  void ShowControls(const Game::UpdateFrame& frame);
  int TakeSword(int count);
  void HandleTouch(Request& request);

  static constexpr int noButton = -1;
  int clickedButtonId_ = noButton;
  bool prevPushed_ = false, clicked_ = false, released_ = false;  // of TouchArea, in this frame
  Vector2 startPos_;                                              // of the last touch that aimed
  bool sentDragged_ = false;                                      // a cut was sent: each press can only send one
};

}  // namespace Kas
