#pragma once

#include "engine/animation/UIPlayable.h"
#include "engine/ui/Button.h"
#include "input/TouchArea.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// On the way through the camp, a button that offers all people, to go straight to one of them.
class SurvivalCharacterSelectView : public BaseGameView<int> {
 public:
  FIELD(Ref<Kas::TouchArea>, TouchArea);  // behind the people: a tap there goes back
  FIELD(Ref<Kas::Button>, Button);
  FIELD(Ref<UIPlayable>, MainAnima);  // of the people: "Open" and "Close"

  METHOD(OnCharacterClick, Object& person);
  METHOD(OnShortcutButtonClick);

 private:
  int GetMode(const Game::UpdateFrame& frame) override;
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;
  void Choose();

  bool isShown_ = false, pushing_ = false;
  int selectedId_ = 0;  // told once
};

}  // namespace Kas
