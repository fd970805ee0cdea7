#include "engine/ui/EventSystem.h"
#include "screens/novel/Ka2NovelMenuView.h"
#include "screens/novel/Ka2NovelTitleView.h"
#include "screens/novel/Ka2NovelView.h"
#include "tests/screens/ViewTest.h"

namespace Kas {

struct Ka2NovelTitleViewTest : ViewTest<Ka2NovelTitleView> {
  Ka2NovelTitleViewTest() : ViewTest("novel/Ka2NovelTitleView") {}
};

TEST_F(Ka2NovelTitleViewTest, ContinuingTakesABookmark) {
  frame.Ka2NovelTitle.Mode = GameKa2::Ka2NovelTitle::Mode::ENovelTitleStateSelect;
  struct {
    int Button;
    bool HasBookmark;
    int Sent;
  } rows[] = {{1, false, 1}, {0, false, 0}, {2, false, 0}, {3, false, 3}, {2, true, 2}};
  for (auto& [button, hasBookmark, sent] : rows) {
    SCOPED_TRACE(button);
    frame.Ka2Savedata.Ka2BookmarkData.NovelContinue = hasBookmark;
    view.Buttons->Select = button;
    PlayFrame();
    auto requests = TakeRequests<GameKa2::Ka2UpdateNovelTitleRequest>();
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_EQ(requests[0].Select, sent);
  }
  view.Buttons->Select = 1;  // a second tap, while the core is still changing its mode
  for (auto mode : {GameKa2::Ka2NovelTitle::Mode::ENovelTitleStateInit, frame.Ka2NovelTitle.Mode}) {
    frame.Ka2NovelTitle.Mode = mode;
    PlayFrame();
  }
  EXPECT_EQ(TakeRequests<GameKa2::Ka2UpdateNovelTitleRequest>().back().Select, 0);
}

TEST_F(Ka2NovelTitleViewTest, KeysBeginAtTheBookmark) {
  using Mode = enum GameKa2::Ka2NovelTitle::Mode;
  EventSystem::BeginNavigating();
  for (bool hasBookmark : {false, true}) {
    frame.Ka2Savedata.Ka2BookmarkData.NovelContinue = hasBookmark;
    for (auto mode : {Mode::ENovelTitleStateInit, Mode::ENovelTitleStateSelect}) {
      frame.Ka2NovelTitle.Mode = mode;
      PlayFrame();
    }
    EXPECT_EQ(EventSystem::GetSelected() == Ref<Object>(view.Continue->GetObject()), hasBookmark);
  }
}

struct Ka2NovelViewTest : ViewTest<Ka2NovelView> {
  Ka2NovelViewTest() : ViewTest("novel/Ka2NovelView") {}
};

TEST_F(Ka2NovelViewTest, TheMenuButtonStaysOnTheFirstPage) {
  struct {
    const char* Description;
    int Mode;
    bool CanOpenLog, IsFirstPage, CanInput;
    bool HasMenu, CanTurn;
  } rows[] = {
      {"it opens", 100, false, true, false, false, false},
      {"it can be read", 100, false, true, true, true, false},
      {"still the first", 100, false, true, false, true, false},
      {"a page turns", 100, false, false, false, false, false},
      {"the second", 100, true, false, true, true, true},
      {"the end", 200, true, false, true, false, false},
  };
  for (auto& row : rows) {
    SCOPED_TRACE(row.Description);
    frame.Ka2Novel = {
        .Mode = row.Mode, .CanOpenLog = row.CanOpenLog, .IsFirstPage = row.IsFirstPage, .CanInput = row.CanInput};
    PlayFrame();
    EXPECT_EQ(view.GetState().AppBrowserState.ShowMenuButton.Value, row.HasMenu);
    EXPECT_EQ(view.ViewContents->IsShow, row.CanTurn);
  }
  ASSERT_TRUE(view.GetState().AppBrowserState.ShowBackButton.Value);
  for (auto [mode, hasWayBack] : {std::pair(201, true), {0, false}, {200, true}, {100, false}}) {  // until it's closed
    frame.Ka2Novel.Mode = mode;
    PlayFrame();
    EXPECT_EQ(bool(view.GetState().AppBrowserState.ShowBackButton.Value), hasWayBack) << mode;
  }
}

TEST_F(Ka2NovelViewTest, ArrowsLeadOnlyWherePagesAre) {
  frame.Ka2Novel = {.Mode = 100, .CanOpenLog = true};
  for (int ends : {0, int(frame.FirstPage), int(frame.LastPage), frame.FirstPage | frame.LastPage}) {
    frame.PageEnds = ends;
    CoreFrame::LastUpdateFrame = std::make_shared<Game::UpdateFrame>(frame);
    PlayFrame();
    Scene::Step();
    for (auto [arrow, end] : {std::pair("Left", frame.FirstPage), {"Right", frame.LastPage}})
      EXPECT_EQ(view.GetObject().ResolveName(arrow).Get<Button>()->Interactable, !(ends & end)) << arrow << " " << ends;
  }
}

TEST_F(Ka2NovelViewTest, TurnsPagesByItselfForDevelopers) {
  Set(Ka2NovelView::AutoSkip, true);
  frame.Ka2Novel.Mode = 100;
  std::string presses;
  for (int i = 0; i < 7; ++i) presses += PlayFrame().empty() ? '-' : 'x';
  EXPECT_EQ(presses, "--x--x-");
}

struct Ka2NovelMenuViewTest : ViewTest<Ka2NovelMenuView> {
  Ka2NovelMenuViewTest() : ViewTest("novel/Ka2NovelMenuView") {}
  int Play(int mode) {
    frame.Ka2NovelMenu.Mode = decltype(frame.Ka2NovelMenu.Mode)(mode);
    PlayFrame();
    return TakeRequests<GameKa2::Ka2UpdateNovelMenuRequest>().at(0).Select;
  }
  std::string GetMarks() {
    std::string marks;
    for (auto& mark : view.Marks) marks += mark->IsActive() ? 'x' : '-';
    return marks;
  }
};

TEST_F(Ka2NovelMenuViewTest, KeysAndPadBeginAtTheButtonThatContinues) {
  EventSystem::BeginNavigating();
  frame.Ka2Savedata.Ka2BookmarkData.NovelContinue = true;
  const std::pair<int, const char*> cases[] = {{4, "Menu:1"}, {6, "Ok"}, {4, "Menu:1"}};
  for (auto [mode, button] : cases) {
    Play(mode);
    auto selected = EventSystem::GetSelected();
    EXPECT_EQ(selected ? selected->Name : "nothing", button) << mode;
  }
}

TEST_F(Ka2NovelMenuViewTest, AnEntryStaysMarkedUntilItsWindowOpens) {
  Play(2);
  EXPECT_FALSE(view.ShioriButton->Interactable);
  view.Buttons->Select = 3;
  EXPECT_EQ(Play(3), 0);
  EXPECT_EQ(Play(4), 3) << "an early tap is sent as soon as it counts";
  EXPECT_EQ(Play(4), 0);
  EXPECT_EQ(GetMarks(), "--x-");
  Play(11);
  EXPECT_EQ(GetMarks(), "----");

  frame.Ka2Savedata.Ka2BookmarkData.NovelContinue = true;
  Play(12);
  EXPECT_FALSE(view.ViewContents->IsShow);
  Play(13);
  EXPECT_FALSE(view.Contents->IsActive()) << "the list is hidden while the core draws the chosen person";
  Play(4);
  EXPECT_TRUE(view.ViewContents->IsShow && view.ShioriButton->Interactable);
}

}  // namespace Kas
