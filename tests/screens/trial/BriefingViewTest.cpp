#include <fmt/format.h>

#include <algorithm>

#include "engine/platform/InputQueue.h"
#include "engine/ui/EventSystem.h"
#include "screens/trial/BriefingView.h"
#include "tests/screens/ViewTest.h"

namespace Kas {

class BriefingViewTest : public ViewTest<BriefingView> {
 protected:
  BriefingViewTest() : ViewTest("trial/BriefingView") {
    for (float x : {10.f, 20.f}) {  // the player uses the mouse, whatever an earlier test did
      InputQueue::Push({EventType::MouseMoved, 0, {x, 0}, {}});
      Scene::Step();
    }
  }

  Game::UpdateBriefingRequest Play(int state) {
    frame.ScriptCtr.BriefingMode = 1;
    frame.ScriptCtr.BriefingState = state;
    UpdateView();
    auto requests = TakeRequests<Game::UpdateBriefingRequest>();
    return requests.empty() ? Game::UpdateBriefingRequest() : requests.back();
  }
};

/// With touch, a thimble is first selected, and then put on with a button.
TEST_F(BriefingViewTest, KeysEquipTheFocusedThimble) {
  constexpr int opened = 0, thimbles = 10;
  frame.SkillInfo = {{.Name = "a"}, {.Name = "b"}, {.Name = "c"}};
  Play(opened);
  for (int i = 0; i < 3; ++i) Play(thimbles);
  auto press = [&](const char* name) {
    view.GetObject().ResolveName(name).Get<Button>()->Press();
    return Play(thimbles);
  };
  EXPECT_EQ(press("SkillName:1").SelectedSkill, 1);
  EXPECT_FALSE(press("SkillName:1").EquipRequest);
  EXPECT_TRUE(press("PutOn").EquipRequest);

  EventSystem::Select(None);  // as a touch of that button does
  EventSystem::SendMove({0, 1});
  EXPECT_EQ(EventSystem::GetSelected(), Ref(view.GetObject().ResolveName("SkillName:1")));
  EventSystem::Select(view.GetObject().ResolveName("SkillName:2"));
  auto request = Play(thimbles);
  EXPECT_EQ(request.SelectedSkill, 2);
  EXPECT_FALSE(request.EquipRequest);
  EXPECT_TRUE(press("SkillName:2").EquipRequest);
  frame.SkillInfo[2].Equiped = true;
  Play(thimbles);
  for (int i = 0; i < 3; ++i)
    EXPECT_EQ(view.GetObject().ResolveName(fmt::format("Lying:{}", i)).IsActive(), i != 2)
        << "only thimbles that aren't worn lie on the shelf";
}

/// The animation of the chosen menu item may end in any frame, even in the first frame with the thimbles.
TEST_F(BriefingViewTest, TheThimblesComeHoweverSoonTheCoreAnswers) {
  constexpr int opened = 0, menu = 2, between = 3, thimbles = 10, closed = 22;
  frame.SkillInfo = {{.Name = "a"}};
  for (int wait = 0; wait < 60; ++wait) {
    SCOPED_TRACE(wait);
    Play(opened);
    for (int i = 0; i < 5; ++i) Play(menu);
    view.OnButtonClick(view.GetObject().ResolveName("Choice:1"));
    for (int i = 0; i < wait; ++i) Play(between);
    for (int i = 0; i < 3; ++i) Play(thimbles);
    ASSERT_TRUE(view.SkillSelect->IsActive());
    Play(closed);
  }
}

TEST_F(BriefingViewTest, KeysAreBackOnTheLineThatWasChosen) {
  constexpr int opened = 0, menu = 2, back = 7, closed = 22;
  EventSystem::BeginNavigating();
  auto offer = [&](int state) {
    Play(state);
    for (int i = 0; i < 5; ++i) Play(menu);
    return EventSystem::GetSelected();
  };
  auto getLine = [&](const char* name) { return Ref<Object>(view.GetObject().ResolveName(name)); };
  EXPECT_EQ(offer(opened), getLine("Choice:1"));
  view.OnButtonClick(*getLine("Choice:2"));
  for (int i = 0; i < 60; ++i) Play(menu);
  Play(closed);
  EXPECT_EQ(offer(back), getLine("Choice:2"));
  frame.ScriptCtr.BriefingMode = 0;
  UpdateView();
  EXPECT_EQ(offer(opened), getLine("Choice:1")) << "another briefing begins at the first line";
}

TEST_F(BriefingViewTest, IsVisibleAgainWhenTheBriefingComesBack) {
  Play(0);
  Play(2);
  frame.ScriptCtr.BriefingMode = 0;
  UpdateView();
  EXPECT_FALSE(view.Contents->IsActive());
  Play(2);
  EXPECT_TRUE(view.Contents->IsActive());
}

TEST_F(BriefingViewTest, EachWornThimbleIsShownOnTheHand) {
  constexpr int thimbles = 10;
  frame.SkillInfo.resize(8);  // more than there are pictures and fingers
  for (size_t worn : {1u, 2u, 5u}) frame.SkillInfo[worn].Equiped = true;
  Play(0);
  auto count = [&] {
    return std::ranges::count_if(view.Fingers, [](auto& each) { return each->GetObject().IsActive(); });
  };
  for (int i = 0; i < 3; ++i) Play(thimbles);
  EXPECT_EQ(count(), 3);
  EXPECT_TRUE(view.SkillPicture->GetObject().IsActive());
  view.GetObject().ResolveName("SkillName:7").Get<Button>()->Press();
  frame.SkillInfo[2].Equiped = false;
  Play(thimbles);
  EXPECT_EQ(count(), 2);
  EXPECT_FALSE(view.SkillPicture->GetObject().IsActive()) << "a thimble without a picture leaves no white box";
}

TEST_F(BriefingViewTest, WithoutThimblesNoneCanBePutOn) {
  Play(0);
  for (int i = 0; i < 4; ++i) Play(10);
  EXPECT_FALSE(view.EquipButton->IsActive() || view.RemoveButton->IsActive());
}

}  // namespace Kas
