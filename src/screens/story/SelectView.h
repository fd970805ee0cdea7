#pragma once

#include "engine/animation/Animator.h"
#include "ui/BaseGameView.h"
#include "ui/widgets/AnimatorExtension.h"
#include "ui/widgets/AnswerList.h"

namespace Kas {

/// The answers that the story offers, arranged like stairs. The player taps one of them. The core decides which
/// answers there are, and when they appear and disappear.
class SelectView : public BaseGameView<int> {
 public:
  FIELD(Ref<AnswerList>, Choice);
  FIELD(Ref<Kas::Animator>, Animator);
  FIELD(Ref<Kas::AnimatorExtension>, AnimatorExtension);

  FIELD(float, Height);
  FIELD(float, SurvivalHeight);

  SETTING(bool, LogEnabled, false);
  SETTING(int, AutoSelect, 0);  // above 0, this answer is given without a tap
  SETTING(float, WaitSecond, 1);
  SETTING(float, WaitSecondForYesNo, 1);

  METHOD(OnSelectButtonClick, Object& button) { Choice->SetAnswer(button); }

 private:
  enum Mode { Hidden = 0, Opening = 1, Offering = 3, Choosing = 4, Chosen = 5, Closing = 6 };  // the core's numbers

  int GetMode(const Game::UpdateFrame& frame) override;
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void ExitMode(int mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;
  bool AreContentsShown() const override;

  void Offer(const Game::HsScriptCtr& script);
  void Choose();

  bool isReplay_ = false;
};

}  // namespace Kas
