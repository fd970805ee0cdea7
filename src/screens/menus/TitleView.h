#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/Button.h"
#include "ui/BaseGameView.h"
#include "ui/widgets/ImageWidgets.h"

namespace Kas {

/// Title 1's title screen. It plays an opening animation, waits for a tap anywhere, then shows a menu. The core decides
/// what follows.
class TitleView : public BaseGameView<int> {
 public:
  FIELD(Ref<Button>, Background);  // fills the screen
  FIELD(Ref<Object>, TitleMenu);   // its buttons' names contain their numbers
  FIELD(Ref<Button>, Continue);    // can be pressed once something was saved
  FIELD(Ref<Image>, CharacterRight, None);
  FIELD(std::string, Characters, "");         // an atlas, if the content has it; a random sprite of it is shown
  FIELD(Ref<Object>, CharaRightImage, None);  // both are larger on tall screens
  FIELD(Ref<Object>, CharaLeftImage, None);

  SETTING(bool, LogEnabled, false);

  METHOD(OnBackgroundClick) { isBackgroundTapped_ = true; }
  METHOD(OnButtonClick, Object& button);
  METHOD(OnFinishedTitleInAnimation);
  void CloseForce();
  /// Opens the menu of either title. "Continue" is enabled if there are saves, or if the core reports that a story can
  /// be continued (`canContinue`), as after a change of language. The focus starts at the button with the number
  /// `lastButton`, which was chosen last time, or else at the first enabled one.
  static void OpenMenu(const Object& menu, Button& continueButton, bool canContinue, int lastButton);
  static void EnableContinue(Button& continueButton);  // call it in each frame: saves may still arrive from the server
  void SetRightCharacterAtRandom();

  void Created() override;

 private:
  enum Mode { Opening = 1, Waiting = 2, Entering = 3, Menu = 4 };  // as the core numbers them
  int GetMode(const Game::UpdateFrame& frame) override { return frame.Title.ModeId; }
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;

  Ref<Animator> animator_;
  bool isBackgroundTapped_ = false, isAnimationFinished_ = false;
  int clickedButton_ = -1, lastButton_ = -1;
  TapPause pause_;  // so that a second tap doesn't count
  bool hasSkippedTap_ = false, hasSkippedMenu_ = false;
};

}  // namespace Kas
