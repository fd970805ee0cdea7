#pragma once

#include "engine/animation/Animator.h"
#include "ui/IGameView.h"
#include "ui/ImageWidgets.h"

namespace Kas {

/// The title: its entry, a tap anywhere, and the menu. The core decides what follows.
class TitleView : public Component, public IGameView {
 public:
  FIELD(Ref<Object>, Contents);
  FIELD(Ref<Object>, TitleMenu);  // its buttons' names hold their numbers
  FIELD(Ref<Image>, CharacterRight, None);
  FIELD(Asset<SpriteSet>, Characters, None);  // one of them is shown, at random
  FIELD(Ref<Object>, CharaRightImage, None);  // both are larger on high screens
  FIELD(Ref<Object>, CharaLeftImage, None);

  SETTING(bool, LogEnabled, false);

  METHOD(OnBackgrouncClick);
  METHOD(OnButtonClick, Object& button);
  METHOD(OnFinishedTitleInAnimation);
  void CloseForce();
  void SetRightCharacterAtRandom();

  GameViewState& GetState() override { return state_; }
  void UpdateView(const Game::UpdateFrame& frame) override;
  void Created() override;

 private:
  enum Mode { Opening = 1, Waiting = 2, Entering = 3, Menu = 4 };  // as the core counts
  void SendRequest(int mode);

  GameViewState state_;
  Ref<Animator> animator_;
  int prevMode_ = 0;
  bool hasEntered_ = false;  // a mode's first frame is over
  bool isBackgroundTapped_ = false, isAnimationFinished_ = false;
  int clickedButton_ = -1;
  bool isLocked_ = false;
  double pressedAt_ = 0;
  bool hasSkippedTap_ = false, hasSkippedMenu_ = false;
};

}  // namespace Kas
