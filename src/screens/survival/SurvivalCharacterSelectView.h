#pragma once

#include "engine/animation/UIPlayable.h"
#include "engine/ui/Button.h"
#include "input/TouchArea.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// A shortcut for walking through the camp: a button that lists all people, to go straight to one of them.
class SurvivalCharacterSelectView : public BaseGameView<int> {
 public:
  FIELD(Ref<Kas::TouchArea>, TouchArea);  // behind the people: a tap there goes back
  FIELD(Ref<Kas::Button>, Button);
  FIELD(Ref<UIPlayable>, MainAnima);  // shows and hides the people: "Open" and "Close"

  METHOD(OnCharacterClick, Object& person);
  METHOD(OnShortcutButtonClick);

 private:
  int GetMode(const Game::UpdateFrame& frame) override;
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;
  void Choose();

  bool isShown_ = false, pushing_ = false;
  int selectedId_ = 0;  // the person who was tapped; 0 once it was sent
};

}  // namespace Kas
