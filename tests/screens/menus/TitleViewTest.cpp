#include <set>

#include "engine/ui/EventSystem.h"
#include "protocol/game/Adventure.h"
#include "screens/menus/TitleView.h"
#include "tests/screens/ViewTest.h"

namespace Kas {

class TitleViewTest : public ViewTest<TitleView> {
 protected:
  TitleViewTest() : ViewTest("menus/TitleView") {}

  /// Plays a title mode for some seconds. Returns the last request.
  Game::TitleViewRequest Play(int mode, double seconds = 0) {
    frame.Title.ModeId = mode;
    UpdateView(seconds);
    return TakeRequests<Game::TitleViewRequest>().back();
  }
  void Press(int number) { view.OnButtonClick(view.TitleMenu->ResolveName("Menu:" + std::to_string(number))); }
};

TEST_F(TitleViewTest, SendsEachTapOnce) {
  EXPECT_EQ(Play(0).ClickedButton, -1);
  EXPECT_FALSE(view.Contents->IsActive());
  EXPECT_TRUE(Play(1, 1.5).FisnishTitleAnimation);
  Play(2);
  EXPECT_FALSE(Play(2).FisnishTitleAnimation);
  for (int i = 0; i < 2; ++i) {
    Play(0);  // a movie plays, since nobody has tapped
    EXPECT_FALSE(Play(1).FisnishTitleAnimation) << "the title's animation begins anew";
    EXPECT_TRUE(Play(1, 1.5).FisnishTitleAnimation);
  }
  Play(2);
  view.Background->Press();
  EXPECT_TRUE(Play(2).BackgroundClicked);
  EXPECT_FALSE(Play(2).BackgroundClicked);
  EXPECT_FALSE(Play(3).FisnishTitleAnimation);
  EXPECT_TRUE(Play(3, 1).FisnishTitleAnimation) << "the animation has ended once the menu is open";
  Play(4);
  view.Background->Press();
  EXPECT_FALSE(Play(4).BackgroundClicked) << "a tap beside the menu isn't sent";
}

/// A core may come from any mode, and leave modes out. Modes beyond the title's are those of menus.
TEST_F(TitleViewTest, EachModeHasItsLookWhateverWasBefore) {
  constexpr int options = 7;
  auto isSeen = [&](const char* name) {
    auto& part = view.GetObject().ResolveName(name);
    return part.IsActiveInScene() && part.Get<CanvasGroup>()->Alpha == 1;
  };
  for (auto& modes : std::vector<std::vector<int>>{{2}, {0, 4}, {options, 4}, {2}, {options, 2}, {1, 2}, {0, 3, 4}}) {
    for (int mode : modes) Play(mode, 2);
    EXPECT_TRUE(isSeen("Logo")) << testing::PrintToString(modes);
    EXPECT_EQ(isSeen("TitleMenu"), modes.back() == 4) << testing::PrintToString(modes);
  }
}

/// The title's picture comes back slowly after a menu, and so does the person with it.
TEST_F(TitleViewTest, ThePersonFadesInAgainAfterEachMenu) {
  constexpr int settings = 7, memories = 9, languages = 34;
  auto& person = *view.GetObject().ResolveName("Person").Get<CanvasGroup>();
  for (int menu : {settings, memories, languages}) {
    Play(4, 1);
    EXPECT_EQ(person.Alpha, 1);
    Play(menu, 1);
    Play(3);
    EXPECT_LT(person.Alpha, 0.2f) << menu;
  }
}

TEST_F(TitleViewTest, AKeyIsATapToo) {
  EventSystem::BeginNavigating();
  Play(1);
  Play(2);
  EventSystem::SendSubmit();
  EXPECT_TRUE(Play(2).BackgroundClicked);
}

TEST_F(TitleViewTest, ShowsCharactersAtRandom) {
  view.Characters = "ka1/message";  // any three pictures
  std::set<std::string> seen;
  for (int i = 0; i < 100; ++i) {
    Play(3);
    seen.insert(view.CharacterRight->GetShownSprite()->Name);
    Play(0);
  }
  EXPECT_EQ(seen.size(), 3u);
}

TEST_F(TitleViewTest, IgnoresRepeatedPressesForAMoment) {
  Play(1);
  Play(4);
  Press(2);
  EXPECT_EQ(Play(4).ClickedButton, 2);
  EXPECT_EQ(Play(4).ClickedButton, -1);
  for (int i = 0; i < 3; ++i) {
    Play(4, 0.3);
    Press(1);
    EXPECT_EQ(Play(4).ClickedButton, -1) << "repeated presses are ignored";
  }
  Play(4, 0.6);
  Press(1);
  EXPECT_EQ(Play(4).ClickedButton, 1);
}

TEST_F(TitleViewTest, KeysBeginAtTheLastButtonOrAtContinueAfterANewStory) {
  constexpr int continueStory = 1, newStory = 2, settings = 4;
  EventSystem::BeginNavigating();
  Play(4);
  for (auto [pressed, titleReopens, expected] :
       {std::tuple(settings, false, settings), {newStory, false, newStory}, {newStory, true, continueStory}}) {
    Play(4, 1);
    Press(pressed);
    Play(0);
    if (titleReopens) Play(1);
    Play(4);
    ASSERT_TRUE(EventSystem::GetSelected());
    EXPECT_EQ(EventSystem::GetSelected()->Name, "Menu:" + std::to_string(expected));
  }
}

}  // namespace Kas
