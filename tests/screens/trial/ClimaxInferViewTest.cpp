#include "engine/platform/InputQueue.h"
#include "engine/ui/UiSpace.h"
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
  EXPECT_FALSE(view.ScrollButtonRight->GetObject().IsActiveInScene())
      << "the arrows are hidden while the message window lies there";
}

TEST_F(ClimaxInferViewTest, TheAnswerButtonHidesWhenAPatchIsMissingAgain) {
  frame.ClimaxInfer.Mode = 5;
  for (bool isComplete : {true, false, true}) {
    frame.ClimaxInfer.StartAnswer = isComplete;
    PlayFrame();
    EXPECT_EQ(view.StartAnswer->IsShow, isComplete);
  }
}

/// Whatever the finger does in between, the core sees one touch from the first move to the end.
TEST_F(ClimaxInferViewTest, AFingerThatRestsInTheMiddleOfADragStillHoldsTheCloth) {
  frame.ClimaxInfer.Mode = 5;
  PlayFrame();
  PlayFrame();
  TakeRequests<Game::UpdateClimaxInferRequest>();
  std::string touches;
  for (float x : {0.f, 10.f, 60.f, 60.f, 60.f, 90.f, 0.f}) {
    if (x > 0) Hold(*view.TouchArea, {0, 0}, {x, 0});
    else Release(*view.TouchArea);
    PlayFrame();
    auto request = TakeRequests<Game::UpdateClimaxInferRequest>().at(0);
    touches += !request.Touch ? "- " : request.ViewScrollSpeed != 0 ? "moves " : "rests ";
  }
  EXPECT_EQ(touches, "- - moves rests rests moves - ");
}

TEST_F(ClimaxInferViewTest, TheCoreIsToldWhetherAPatchWasCarriedOrTapped) {
  InputQueue::Push({EventType::MouseMoved, 0, UiSpace::ToScreen({0, 100}), {}});
  Scene::Step();
  frame.ClimaxInfer = {.Mode = 5, .Holding = true};
  PlayFrame();
  for (int frames : {2, 12}) {
    Hold(*view.TouchArea, {}, {});
    for (int i = 0; i < frames; ++i) PlayFrame();
    Release(*view.TouchArea);
    PlayFrame();
    auto request = TakeRequests<Game::UpdateClimaxInferRequest>().back();
    EXPECT_TRUE(request.Release);
    EXPECT_EQ(request.LongTouch, frames == 12);
  }
}

}  // namespace Kas
