#include "screens/trial/ClimaxInferView.h"
#include "tests/screens/ViewTest.h"

namespace Kas {

struct ClimaxInferViewTest : ViewTest<ClimaxInferView> {
  ClimaxInferViewTest() : ViewTest("trial/ClimaxInferView") {}
};

TEST_F(ClimaxInferViewTest, EachPressOfAnArrowMovesTheClothOnce) {
  frame.ClimaxInfer.Mode = 5;
  PlayFrame();
  PlayFrame();
  TakeRequests<Game::UpdateClimaxInferRequest>();
  bool wasPushed = false;
  for (bool isPushed : {true, true, false, true, false, false, true}) {
    view.ScrollButtonRight->Pushed = isPushed;
    PlayFrame();
    auto requests = TakeRequests<Game::UpdateClimaxInferRequest>();
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_EQ(requests[0].BarRight, isPushed && !wasPushed);
    EXPECT_FALSE(requests[0].BarLeft);
    wasPushed = isPushed;
  }
  frame.ClimaxInfer.Mode = 300;
  PlayFrame();
  EXPECT_FALSE(view.ScrollButtonRight->GetObject().IsActiveInScene()) << "while the night is told, the window lies there";
}

}  // namespace Kas
