#include "screens/trial/Ka2Anagram2View.h"
#include "tests/screens/ViewTest.h"

namespace Kas {

class Ka2Anagram2ViewTest : public ViewTest<Ka2Anagram2View> {
 protected:
  Ka2Anagram2ViewTest() : ViewTest("trial/Ka2Anagram2View") {}
};

TEST_F(Ka2Anagram2ViewTest, IsHiddenWhicheverModeFollowsTheGame) {
  using Mode = enum GameKa2::Ka2HsTrial::Mode;
  for (auto next : {Mode::ModeAnagram2Clear, Mode::ModeNon, Mode::ModeNormalScript}) {
    frame.Ka2HsTrial.Mode = Mode::ModeAnagram2Game;
    UpdateView(1);
    EXPECT_TRUE(view.Contents->IsActive());
    frame.Ka2HsTrial.Mode = next;
    UpdateView(1);
    EXPECT_EQ(view.ViewContents->Group->Alpha, 0) << int(next);
  }
}

/// The core is notified by a control, which both the button and a key press.
TEST_F(Ka2Anagram2ViewTest, TheHintsButtonTellsWhetherItIsOn) {
  using Mode = enum GameKa2::Ka2HsTrial::Mode;
  Set(CoreFrame::UpdateFrameRequest, std::make_shared<Game::UpdateFrameRequest>());
  auto& controls = CoreFrame::UpdateFrameRequest->CtrlList;
  controls.resize(size_t(Game::KaCtrl::CtrlCount));
  auto press = [&] {
    for (bool isPressed : {true, true, false}) {
      controls[size_t(Game::KaCtrl::CtrlReload)] = isPressed;
      UpdateView();
    }
  };
  for (int game = 0; game < 2; ++game) {
    for (auto mode : {Mode::ModeAnagram2In, Mode::ModeAnagram2Game}) {
      frame.Ka2HsTrial.Mode = mode;
      UpdateView(0.1);
    }
    EXPECT_FALSE(view.Hint->IsOn) << "each game begins without the hint";
    press();
    EXPECT_TRUE(view.Hint->IsOn);
    view.Hint->Flip();  // a click also flips the toggle itself
    press();
    EXPECT_FALSE(view.Hint->IsOn);
    press();
    frame.Ka2HsTrial.Mode = Mode::ModeAnagram2Clear;
    UpdateView(0.1);
  }
}

}  // namespace Kas
