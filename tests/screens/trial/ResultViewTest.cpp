#include "screens/trial/ResultView.h"
#include "tests/screens/ViewTest.h"

namespace Kas {

class ResultViewTest : public ViewTest<ResultView> {
 protected:
  ResultViewTest() : ViewTest("trial/ResultView") {}
};

/// A core may leave the pages without closing them, and come back to the same page.
TEST_F(ResultViewTest, ItsButtonsAreShownInWhicheverModeTheCoreComesBack) {
  constexpr int opening = 1, stamping = 4, reading = 6, allStamped = 20;
  frame.UpdateResult.Phase = allStamped;
  for (int mode : {opening, stamping, 0, reading}) {
    frame.UpdateResult.Mode = mode;
    UpdateView(1);
    EXPECT_EQ(view.Contents->IsActive(), mode != 0);
  }
  EXPECT_EQ(view.BuButtons->Group->Alpha, 1);
  EXPECT_TRUE(view.Enter->IsActiveInScene());
}

TEST_F(ResultViewTest, AClosedHighScoreShowsNoWayBack) {
  constexpr int reading = 5, closing = 9, closed = 10;
  view.Init({.IsHiscore = true});
  frame.UpdateResult.Phase = 1;
  for (int mode : {reading, closing, closed}) {
    frame.UpdateResult.Mode = mode;
    UpdateView(1);
    EXPECT_EQ(bool(view.GetState().AppBrowserState.ShowBackButton.Value), mode == reading);
  }
}

TEST_F(ResultViewTest, TheEnterButtonStaysMidwayBetweenTheArrows) {
  for (float right : {600.f, 830.f}) {
    view.Init({.NavigationPositonLeftX = 130, .NavigationPositonRightX = right});
    auto getX = [](auto& object) { return object->template Get<Rect>()->GetWorldCenter().X; };
    EXPECT_NEAR(getX(view.Enter), (getX(view.Prev) + getX(view.Next)) / 2, 0.1);
  }
}

}  // namespace Kas
