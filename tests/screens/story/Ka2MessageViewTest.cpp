#include "protocol/game/Adventure.h"
#include "protocol/game/ScriptFlags.h"
#include "screens/story/Ka2MessageView.h"
#include "tests/screens/ViewTest.h"

namespace Kas {

class Ka2MessageViewTest : public ViewTest<Ka2MessageView> {
 protected:
  Ka2MessageViewTest() : ViewTest("story/Ka2MessageView") {}
};

TEST_F(Ka2MessageViewTest, WhileALockIsOpenTouchesOnlyAdvanceMessages) {
  struct Case {
    int Lock;
    bool IsSpeaking, ReadsOn;
  };
  for (auto [lock, isSpeaking, readsOn] : {Case{0, false, true}, {315, false, false}, {315, true, true}}) {
    SCOPED_TRACE(fmt::format("{} {}", lock, isSpeaking));
    frame.Ka2Escape.Mode = decltype(frame.Ka2Escape.Mode)(lock);
    frame.Ka2ScriptData.Status = {isSpeaking << Game::SCDATA_STATUS_FONTSET};
    frame.IsDisplayMessageWindow = isSpeaking;
    view.TouchHandler->IsTaped = true;
    EXPECT_EQ(!PlayFrame().empty(), readsOn);
    view.TouchHandler->IsTaped = false;
    Hold(*view.TouchArea, {0, 0}, {0, 0}, 0.4);
    EXPECT_TRUE(PlayFrame().empty()) << "nothing is sent while the touch may still become a tap";
    Hold(*view.TouchArea, {0, 0}, {0, 0}, 0.6);
    EXPECT_EQ(!PlayFrame().empty(), readsOn);
    auto requests = TakeRequests<Game::UpdateMessageRequest>();
    EXPECT_EQ(requests.back().SuperSkip, readsOn);
    Release(*view.TouchArea);
  }
}

}  // namespace Kas
