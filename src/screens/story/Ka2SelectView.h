#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/CanvasGroup.h"
#include "ui/BaseGameView.h"
#include "ui/widgets/AnswerStair.h"

namespace Kas {

/// The second title's choices: a stair of answers, of which the player taps one.
class Ka2SelectView : public BaseGameView<int> {
 public:
  FIELD(std::string, SpriteAtlas);  // the skins of the answers lie in this picture
  FIELD(Ref<AnswerStair>, Choice);
  FIELD(Ref<AnswerStair>, TitleChoice);  // the title's menu, beside its picture
  FIELD(Ref<Object>, SvChoice);          // what survival shows over the others
  FIELD(Ref<ChoiceButton>, ButtonBase);  // with the pool that makes the answers
  FIELD(Ref<Kas::Animator>, Animator);   // takes "Opend"; it is "Idle" while closed
  FIELD(float, Bottom);  // of the stair in the story; in trials it stands where the template has its answers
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

  METHOD(OnButtonClick, Object& button) { stair_->Take(button); }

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
  Ref<AnswerStair> stair_;  // the one that is offered
  bool reserveEnter_ = false;
};

}  // namespace Kas
