#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/CanvasGroup.h"
#include "ui/BaseGameView.h"
#include "ui/widgets/AnswerList.h"

namespace Kas {

/// The answers that title 2's story offers, arranged like stairs. The player taps one of them.
class Ka2SelectView : public BaseGameView<int> {
 public:
  FIELD(std::string, SpriteAtlas);  // the atlas with the answers' backgrounds
  FIELD(Ref<AnswerList>, Choice);
  FIELD(Ref<AnswerList>, TitleChoice);   // the menu of the title page, next to its picture
  FIELD(Ref<Object>, SvChoice);          // a bar above the answers in survival mode
  FIELD(Ref<ChoiceButton>, ButtonBase);  // the row that is copied for each answer; holds the pool
  FIELD(Ref<Kas::Animator>, Animator);   // has the flag "Opend"; its state is "Idle" while closed
  FIELD(float, Bottom);  // lower end of the answers in the story; in trials, the position of ButtonBase counts
  FIELD(float, SurvivalGap);
  FIELD(Color, PlateColor);
  FIELD(Color, NewColor);
  FIELD(Color, TakenColor);
  FIELD(Color, SurvivalPlateColor);
  FIELD(Color, SurvivalColor);
  FIELD(Color, SurvivalTakenColor);

  SETTING(bool, LogEnabled, false);
  SETTING(float, WaitSecond, 0.7f);
  SETTING(float, WaitSecondForYesNo, 0.2f);

  METHOD(OnButtonClick, Object& button) { activeChoice_->SetAnswer(button); }

 private:
  enum Mode {
    Closed = 0,
    Opening = 1,
    Preparing = 2,
    Offering = 4,
    Choosing = 5,
    Chosen = 6,
    Leaving = 7,
    Survival = 15
  };

  void Created() override;

  int GetMode(const Game::UpdateFrame& frame) override { return frame.ScriptCtr.SelectMode; }
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void ExitMode(int mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;

  void SetUp(const Game::UpdateFrame& frame);
  void SetButtonSprite(const Game::UpdateFrame& frame);
  void CloseLater();
  void SetInputActive(bool isActive);
  int TakeAnswer();  // 0: none

  Ref<CanvasGroup> canvasGroup_;
  Ref<AnswerList> activeChoice_;  // Choice or TitleChoice, whichever is in use
  bool reserveEnter_ = false;     // an answer was chosen in the last frame
};

}  // namespace Kas
