#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/Button.h"
#include "ui/BaseGameView.h"
#include "ui/widgets/ImageWidgets.h"

namespace Kas {

/// The title: its entry, a tap anywhere, and the menu. The core decides what follows.
class TitleView : public BaseGameView<int> {
 public:
  FIELD(Ref<Button>, Background);  // all of the screen
  FIELD(Ref<Object>, TitleMenu);   // its buttons' names hold their numbers
  FIELD(Ref<Button>, Continue);    // can be pressed once something was saved
  FIELD(Ref<Image>, CharacterRight, None);
  FIELD(std::string, Characters, "");         // an atlas, if the content brings it: one of them is shown, at random
  FIELD(Ref<Object>, CharaRightImage, None);  // both are larger on high screens
  FIELD(Ref<Object>, CharaLeftImage, None);

  SETTING(bool, LogEnabled, false);

  METHOD(OnBackgroundClick) { isBackgroundTapped_ = true; }
  METHOD(OnButtonClick, Object& button);
  METHOD(OnFinishedTitleInAnimation);
  void CloseForce();
  /// Of either title: one can continue once something was saved, or where the core says that a story goes on, as after
  /// a change of language. Keys and pad begin at the line that was chosen last, or at the first one that can be: who
  /// comes from a new story goes on with it.
  static void OpenMenu(const Object& menu, Button& continues, bool goesOn, int last);
  static void OfferSaves(Button& continues);  // in each frame: they may come from elsewhere
  void SetRightCharacterAtRandom();

  void Created() override;

 private:
  enum Mode { Opening = 1, Waiting = 2, Entering = 3, Menu = 4 };  // as the core counts
  int GetMode(const Game::UpdateFrame& frame) override { return frame.Title.ModeId; }
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;

  Ref<Animator> animator_;
  bool isBackgroundTapped_ = false, isAnimationFinished_ = false;
  int clickedButton_ = -1, lastButton_ = -1;
  TapPause pause_;  // one button at a time
  bool hasSkippedTap_ = false, hasSkippedMenu_ = false;
};

}  // namespace Kas
