#include "screens/trial/CriminalView.h"
#include "tests/screens/ViewTest.h"

namespace Kas {

class CriminalViewTest : public ViewTest<CriminalView> {
 protected:
  CriminalViewTest() : ViewTest("trial/CriminalView") {}
  Controls Play(int trial, int criminal = 0) {
    frame.TrialData.Mode = decltype(frame.TrialData.Mode)(trial);
    frame.Criminal.Mode = decltype(frame.Criminal.Mode)(criminal);
    return PlayFrame();
  }
};

TEST_F(CriminalViewTest, IsShownWhileTheCoreWaitsForAChoice) {
  struct Case {
    int Trial, Criminal;
    bool IsShown;
    size_t Answers;
  };
  const Case cases[] = {{11, 2, false, 0}, {28, 1, false, 1}, {28, 2, true, 1}, {29, 0, true, 1}, {0, 0, false, 0},
                        {29, 0, true, 1},  {31, 0, false, 1}, {29, 0, true, 1}, {0, 0, false, 0}};
  for (auto& [trial, criminal, isShown, answers] : cases) {
    SCOPED_TRACE(trial);
    Play(trial, criminal);
    EXPECT_EQ(view.Contents->IsActive(), isShown);
    EXPECT_EQ(TakeRequests<Game::UpdateSaibanRequest>().size(), answers);
  }
}

TEST_F(CriminalViewTest, ButtonsComeBeforeSwipesAndSwipesBeforeTheAnswer) {
  struct Case {
    const char* Description;
    bool Left, Right, Enter;
    float Swipe;  // 0: no finger there
    Controls Pushed;
  };
  using enum Game::KaCtrl;
  const Case cases[] = {
      {"left, with a swipe", true, false, true, 50, {CtrlMenuLeft}},
      {"right", false, true, false, 0, {CtrlMenuRight}},
      {"a short drag, then the answer begins", false, false, true, 20, {}},
      {"the answer is held", false, false, true, 0, {CtrlMenuEnter}},
      {"the row goes with the finger", false, false, false, 30, {CtrlMenuLeft}},
      {"once for each press", false, false, false, -80, {}},
      {"the finger is lifted", false, false, false, 0, {}},
      {"the other way", false, false, false, -30, {CtrlMenuRight}},
      {"lifted", false, false, false, 0, {}},
      {"a tap on the row", false, false, false, 5, {}},
      {"and its end", false, false, false, 0, {}},
  };
  Play(28, 2);
  for (auto& [description, left, right, enter, swipe, pushed] : cases) {
    SCOPED_TRACE(description);
    view.TouchAreaSelectLeft->Pushed = left;
    view.TouchAreaSelectRight->Pushed = right;
    view.TouchAreaEnter->Pushed = enter;
    view.TouchArea->Pushed = swipe != 0;
    view.TouchArea->DragDelta = {swipe, 0};
    EXPECT_EQ(Play(29), pushed);
  }
}

TEST_F(CriminalViewTest, AHeldAnswerIsForgottenWhenTheChoiceBeginsAnew) {
  using enum Game::KaCtrl;
  Play(28, 2);
  view.TouchAreaEnter->Pushed = true;
  Play(29);
  EXPECT_EQ(Play(29), Controls{CtrlMenuEnter});
  Play(30);  // the time is up
  Play(28, 2);
  EXPECT_EQ(Play(29), Controls());
}

}  // namespace Kas
