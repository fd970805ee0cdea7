#include "app/RequestWatch.h"
#include "core/Requests.h"
#include "protocol/game/FrameRequest.h"
#include "tests/SceneTest.h"

namespace Kas {

class RequestWatchTest : public SceneTest {};

TEST_F(RequestWatchTest, HandsWaitForARequest) {
  RequestWatch watch;
  Hands hands("test",
              "expect Game.UpdateFrameRequest CtrlList.2=true Position.X=0.5\n"
              "expect Game.UpdateFrameRequest CtrlList.2=false");
  auto request = std::make_shared<Game::UpdateFrameRequest>();
  WriteMessage(request);
  hands.Act();
  request->CtrlList = {false, false, true};  // screens fill it until it leaves
  request->Position.X = 0.5f;
  hands.Act();
  EXPECT_FALSE(hands.HaveEnded());
  request->CtrlList[2] = false;
  hands.Act();
  EXPECT_FALSE(hands.HaveEnded()) << "it was taken";
  WriteMessage(*request);
  hands.Act();
  EXPECT_TRUE(hands.HaveEnded());

  for (auto text : {"expect Game.Nothing", "expect Game.UpdateFrameRequest Nothing=1",
                    "expect Game.UpdateFrameRequest CtrlList=1", "expect Game.UpdateFrameRequest Position.Z=1"}) {
    WriteMessage(*request);
    EXPECT_THROW(Hands("test", text).Act(), std::runtime_error) << text;
  }
}

TEST_F(RequestWatchTest, TakesItsWordBack) {
  { RequestWatch watch; }
  EXPECT_THROW(Hands("test", "expect Game.UpdateFrameRequest").Act(), std::runtime_error);
}

}  // namespace Kas
