#include "engine/ui/EventSystem.h"
#include "protocol/game/Adventure.h"
#include "screens/story/ReActionTalkView.h"
#include "tests/screens/ViewTest.h"

namespace Kas {

class ReActionTalkViewTest : public ViewTest<ReActionTalkView> {
 protected:
  ReActionTalkViewTest() : ViewTest("story/ReActionTalkView") {
    frame.ScriptCtr.FlashAnimCtr = {0, 0, 0, 0, 0, 1};  // the message window is open
    for (std::u16string topic : {u"【river】", u"[light]"})
      frame.ScriptData.ReactionTalkValues.push_back({.Name = {topic.begin(), topic.end()}});
    frame.ScriptData.ReActionNowMax = 2;
  }

  void Play(int mode, double seconds = 0) {
    frame.ScriptData.ReActionMode = mode;
    UpdateView(seconds);
  }
  Ref<ChoiceButton> GetRow(int number) {
    return view.Contents->ResolveName(fmt::format("choice:{}", number)).GetParent()->Get<ChoiceButton>();
  }
};

TEST_F(ReActionTalkViewTest, SendsATopicOnceAndClosesAfterIt) {
  frame.ScriptData.ReActionSelected = {true};  // shorter than the list
  Play(1, 0.9);
  EXPECT_EQ(GetRow(1)->Text->Text, "river");
  EXPECT_TRUE(GetRow(1)->TakenMark->IsActive());
  EXPECT_FALSE(GetRow(2)->TakenMark->IsActive());
  GetRow(2)->Button->Press();  // too early
  Play(1, 0.2);
  for (auto& request : TakeRequests<Game::UpdateMessageRequest>()) EXPECT_EQ(request.Selected, -1);

  GetRow(2)->Button->Press();
  for (int selected : {2, -1}) {
    Play(1);
    EXPECT_EQ(TakeRequests<Game::UpdateMessageRequest>().at(0).Selected, selected);
  }
  Play(2, 0.2);
  EXPECT_TRUE(view.Animator->GetBool("Opend"));  // what was chosen is still being shown
  Play(2, 0.2);
  EXPECT_FALSE(view.Animator->GetBool("Opend"));
  frame.ScriptData.ReActionNowMax = 0;
  Play(0);
  Play(0);
  EXPECT_FALSE(view.Contents->IsActive());
}

/// If the player opens the menu to save, keys continue at the answer that had the focus.
TEST_F(ReActionTalkViewTest, KeysContinueWhereTheMenuWasOpened) {
  EventSystem::BeginNavigating();
  auto offer = [&] {
    frame.ScriptData.ReActionNowMax = 2;
    Play(1, 1.1);
    Play(1);
    return EventSystem::GetSelected()->Name;
  };
  auto leave = [&] {
    Play(2, 0.2);
    frame.ScriptData.ReActionNowMax = 0;
    Play(0);
    Play(0);
  };
  EXPECT_EQ(offer(), "choice:1");
  GetRow(2)->Button->Select();
  leave();
  EXPECT_EQ(offer(), "choice:2");
  GetRow(2)->Button->Press();
  Play(1);
  leave();
  EXPECT_EQ(offer(), "choice:1");  // the same answers to another question
}

TEST_F(ReActionTalkViewTest, WaitsWhileTheSpeechWindowIsClosed) {
  Play(1);
  frame.ScriptCtr.FlashAnimCtr.clear();
  Play(0, 0.5);
  EXPECT_TRUE(view.Contents->IsActive());
  EXPECT_TRUE(TakeRequests<Game::UpdateMessageRequest>().empty());
}

}  // namespace Kas
