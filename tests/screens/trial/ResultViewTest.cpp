#include "screens/trial/ResultView.h"

#include "tests/screens/ViewTest.h"

namespace Kas {

class ResultViewTest : public ViewTest<ResultView> {
 protected:
  ResultViewTest() : ViewTest("trial/ResultView") {}
};

/// A core may leave the pages without closing them, and come back to the same one.
TEST_F(ResultViewTest, ItsButtonsAreThereWhereverTheCoreGoesOn) {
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

}  // namespace Kas
