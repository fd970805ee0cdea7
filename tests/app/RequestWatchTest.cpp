#include "app/RequestWatch.h"
#include "core/Requests.h"
#include "protocol/game/FrameRequest.h"
#include "tests/SceneTest.h"

namespace Kas {

class RequestWatchTest : public SceneTest {};

TEST_F(RequestWatchTest, ExpectWaitsForAMatchingRequest) {
  RequestWatch watch;
  InputScript script("test",
                     "expect Game.UpdateFrameRequest CtrlList.2=true Position.X=0.5\n"
                     "expect Game.UpdateFrameRequest CtrlList.2=false");
  auto request = std::make_shared<Game::UpdateFrameRequest>();
  WriteMessage(request);
  script.Advance();
  request->CtrlList = {false, false, true};  // screens fill the request until it is sent
  request->Position.X = 0.5f;
  script.Advance();
  EXPECT_FALSE(script.HasEnded());
  request->CtrlList[2] = false;
  script.Advance();
  EXPECT_FALSE(script.HasEnded()) << "a request counts for one line only";
  WriteMessage(*request);
  script.Advance();
  EXPECT_TRUE(script.HasEnded());

  for (auto text : {"expect Game.Nothing", "expect Game.UpdateFrameRequest Nothing=1",
                    "expect Game.UpdateFrameRequest CtrlList=1", "expect Game.UpdateFrameRequest Position.Z=1"}) {
    WriteMessage(*request);
    EXPECT_THROW(InputScript("test", text).Advance(), std::runtime_error) << text;
  }
}

TEST_F(RequestWatchTest, ExpectIsUnknownOnceTheWatchIsGone) {
  { RequestWatch watch; }
  EXPECT_THROW(InputScript("test", "expect Game.UpdateFrameRequest").Advance(), std::runtime_error);
}

}  // namespace Kas
