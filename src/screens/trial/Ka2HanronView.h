#pragma once

#include "input/TouchArea.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// Two lamps face each other in the mist: a touch aims, a drag cuts through what is said. From a ring the player
/// chooses the lens that shines. The core draws all of it.
class Ka2HanronView : public CoreModeView<&Game::UpdateFrame::Ka2HsTrial> {
 public:
  FIELD(Ref<Kas::TouchArea>, TouchArea);
  FIELD(Ref<Kas::TouchArea>, Concentrate);
  FIELD(Ref<Kas::TouchArea>, Skip);
  FIELD(Ref<Object>, CircleSwordContainer);  // seven places, "Sword:0" to "Sword:6", and the way back

  SETTING(bool, LogEnabled, false);

  METHOD(OnSwordButtonClick, Object& button);
  METHOD(OnCircleBackClick);

  void Created() override;

 private:
  using Request = GameKa2::Ka2UpdateHanronRequest;

  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;
  void Duel(const Game::UpdateFrame& frame, Request& request);
  void ShowControls(const Game::UpdateFrame& frame);
  int TakeSword(int count);
  void Touch(Request& request);

  static constexpr int noButton = -1;
  int clickedButtonId_ = noButton;
  bool prevPushed_ = false, clicked_ = false, released_ = false;  // the area, in this frame
  Vector2 startPos_;                                              // of the last touch that aimed
  bool sentDragged_ = false;                                      // one cut for each press
};

}  // namespace Kas
