#include "core/FrameHooks.h"
#include "core/GameSetting.h"
#include "engine/platform/InputQueue.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/UiSpace.h"
#include "screens/menus/Ka2MainMenuView.h"
#include "tests/screens/ViewTest.h"
#include "ui/CustomStandaloneInputModule.h"

namespace Kas {

class Ka2MainMenuViewTest : public ViewTest<Ka2MainMenuView> {
 protected:
  Ka2MainMenuViewTest() : ViewTest("menus/Ka2MainMenuView") {
    controls.clear();
    sounds.clear();
    Set(GameSetting::IsKa1, false);
    Set(FrameHooks::PushKeyControl, {});
    FrameHooks::PushKeyControl.Set([](int control) { controls.push_back(control); });
    Set(FrameHooks::PlaySound, {});
    FrameHooks::PlaySound.Set([](int, int sound) { sounds.push_back(sound); });
  }

  /// Plays one frame of a mode. Returns the request that the core gets in it.
  GameKa2::Ka2UpdateMainMenuRequest Play(int mode) {
    frame.Ka2HsMainMenu.Mode = decltype(frame.Ka2HsMainMenu.Mode)(mode);
    UpdateView();
    auto requests = TakeRequests<GameKa2::Ka2UpdateMainMenuRequest>();
    return requests.empty() ? GameKa2::Ka2UpdateMainMenuRequest{} : requests.back();
  }
  void Tap(int entry) { view.OnSelectButtonClick(view.TitleMenu->Find(entry - 1)); }
  void SetLabel(const std::string& label) { frame.Ka2HsMainMenu.FlLabelMenu.assign(label.begin(), label.end()); }

  static inline std::vector<int> controls, sounds;
};

TEST_F(Ka2MainMenuViewTest, SendsEachTapOnceAndEntersOnlyWithoutANewOne) {
  Play(2);
  EXPECT_TRUE(Play(4).NoSelectSe) << "the core plays no sound, since the player hasn't moved the cursor";
  Tap(3);
  view.OnGoButtonClick();
  EXPECT_EQ(Play(4).SelectMainMenu, 3);
  EXPECT_TRUE(controls.empty()) << "the entry is entered only once the core has moved its cursor";
  view.OnGoButtonClick();
  EXPECT_EQ(Play(4).SelectMainMenu, 0);
  EXPECT_EQ(controls, std::vector{22});
  Play(5);
  Tap(2);
  auto request = Play(5);
  EXPECT_EQ(request.SelectChapter, 2);
  EXPECT_EQ(request.SelectMainMenu, 0);
  EXPECT_FALSE(request.NoSelectSe);
}

/// A pressed row gets smaller. If it lost the finger that way, it would grow, catch the finger again, and so on.
TEST_F(Ka2MainMenuViewTest, ARowKeepsAFingerAtItsTip) {
  Scene::GetRoot().AddChild("Module").Add<CustomStandaloneInputModule>();
  for (int i = 0; i < 60; ++i) Play(i < 30 ? 2 : 4);
  auto& row = view.GetObject().ResolveName("Entry:3");
  auto tip = row.ResolveName("Touch").Get<Rect>()->GetWorldCenter() - Vector2(370, 0);
  InputQueue::Push({EventType::TouchBegan, 1, UiSpace::ToScreen(tip), ""});
  Play(4);
  for (int i = 0; i < 20; ++i) {
    Play(4);
    ASSERT_TRUE(row.Get<Animator>()->IsInState("Pressed")) << i;
  }
}

TEST_F(Ka2MainMenuViewTest, ClosedGalleriesCantBeEntered) {
  frame.Ka2HsMainMenu.SpecialSelectCursor = 3;
  Play(17);
  for (auto [entry, flags, isRefused] :
       {std::tuple(1, 0, false), {7, 0, true}, {8, 1 << 10, true}, {9, 1 << 11, true}}) {
    SCOPED_TRACE(entry);
    frame.Ka2SystemData.Game.ModeOpenflg = flags;
    Play(7);
    Tap(entry);
    Play(7);
    view.OnGoButtonClick();
    Play(7);
    EXPECT_EQ(std::exchange(controls, {}).size(), isRefused ? 0 : 1);
    EXPECT_EQ(std::exchange(sounds, {}), isRefused ? std::vector{0} : std::vector<int>{});
  }
}

TEST_F(Ka2MainMenuViewTest, StaysUntilItsClosingAnimationHasEnded) {
  SetLabel("fl_in");
  Play(2);
  for (int i = 0; i < 30; ++i) Play(4);
  SetLabel("fl_out");
  int frames = 0;
  for (; Play(18), view.GetState().Active && frames < 100; ++frames) {
  }
  EXPECT_GT(frames, 10);
  EXPECT_LT(frames, 20);
  SetLabel("fl_in");
  for (int i = 0; i < 30; ++i) Play(4);
  EXPECT_EQ(view.SeqMenu->GetObject().Get<CanvasGroup>()->Alpha, 1) << "the menu is visible again";
}

TEST_F(Ka2MainMenuViewTest, ComesBackAfterPagesThatTheCoreDraws) {
  SetLabel("fl_in");
  Play(2);
  for (int mode : {24, 26}) {
    for (int i = 0; i < 30; ++i) Play(mode - 1);
    Play(mode);
    SetLabel("fl_loop");  // this label doesn't open the menu by itself
    EXPECT_FALSE(view.Contents->IsActive()) << mode;
    for (int i = 0; i < 30; ++i) Play(7);
    EXPECT_TRUE(view.Contents->IsActive()) << mode;
    EXPECT_EQ(view.SeqMenu->GetObject().Get<CanvasGroup>()->Alpha, 1) << mode;
  }
}

TEST_F(Ka2MainMenuViewTest, DifficultyWindowsHaveABackButton) {
  for (auto [page, window] : {std::pair(4, 20), {21, 22}, {19, 20}}) {
    Play(page);
    Play(window);
    EXPECT_TRUE(view.GetState().AppBrowserState.ShowBackButton.Value) << window;
    Play(18);
    EXPECT_FALSE(view.GetState().AppBrowserState.ShowBackButton.Value) << window;
  }
}

TEST_F(Ka2MainMenuViewTest, KeysTakeTheCoresCursorAlong) {
  frame.Ka2SystemData.Game.ChapterSelectFlag = 9;
  Play(15);
  Play(4);
  EventSystem::BeginNavigating();
  EventSystem::Select(view.TitleMenu->Find(2)->GetObject());
  auto request = Play(4);
  EXPECT_EQ(request.SelectMainMenu, 3);
  EXPECT_TRUE(request.NoSelectSe) << "the core plays no sound, since the program has already played one for the key";
  EventSystem::SendSubmit();
  EXPECT_EQ(Play(4).SelectMainMenu, 0);
  EXPECT_EQ(controls, std::vector{22}) << "the selected entry is entered";
  Play(16);
  frame.Ka2HsMainMenu.ChapterSelectCursor = 1;
  EXPECT_EQ(Play(5).SelectChapter, 0) << "another page begins at the core's cursor";
  EXPECT_EQ(EventSystem::GetSelected(), Ref(view.TitleMenu->Find(1)->GetObject()));
}

TEST_F(Ka2MainMenuViewTest, KeysThatMoveBackAndForthQuicklyEnterNothing) {
  Play(15);
  Play(4);
  EventSystem::BeginNavigating();
  for (int entry : {2, 0, 2}) {
    EventSystem::Select(view.TitleMenu->Find(entry)->GetObject());
    EXPECT_EQ(Play(4).SelectMainMenu, entry + 1);
  }
  Play(4);
  EXPECT_TRUE(controls.empty());
}

/// The focus has to stand out. While it is elsewhere, the menu's current entry is marked in another way.
TEST_F(Ka2MainMenuViewTest, OnlyTheFocusedControlIsLit) {
  SetLabel("fl_stop");
  Play(2);
  auto& back = Scene::GetRoot().AddChild("Back");
  auto entry = view.TitleMenu->Find(0);
  for (auto& [focused, state] : {std::pair(Ref<Object>(entry->GetObject()), "Lit"), {back, "Kept"}}) {
    EventSystem::Highlight(focused);
    for (int i = 0; i < 20; ++i) Play(4);
    EXPECT_TRUE(entry->Animator->IsInState(state)) << state;
  }
  EventSystem::Select(None);
}

TEST_F(Ka2MainMenuViewTest, AChaptersPartsCloseWithTheMenu) {
  frame.Ka2SystemData.Game.ChapterSelectFlag = -1;
  for (int chapter : {0, 1}) {
    frame.Ka2HsMainMenu.ChapterSelectCursor = chapter;
    auto& parts = *view.ChapterPlateSelect;
    for (int mode : {15, 4, 16, 5, 21}) Play(mode);
    EXPECT_TRUE(parts.DialogSingle->GetObject().IsActive() || parts.DialogMulti->GetObject().IsActive());
    Play(0);
    for (int mode : {1, 2, 4}) Play(mode);
    EXPECT_FALSE(parts.DialogSingle->GetObject().IsActive() || parts.DialogMulti->GetObject().IsActive());
    EXPECT_TRUE(view.GoButton->IsActive());
  }
}

TEST_F(Ka2MainMenuViewTest, KeysContinueAtAChaptersParts) {
  frame.Ka2SystemData.Game.ChapterSelectFlag = -1;
  frame.Ka2HsMainMenu.ChapterSelectCursor = 3;
  for (int mode : {15, 4, 16, 5}) Play(mode);
  EventSystem::Highlight(view.TitleMenu->Find(3)->GetObject());
  Play(21);
  auto selected = EventSystem::GetSelected();
  EXPECT_TRUE(selected && EventSystem::IsWithin(*selected, view.ChapterPlateSelect->DialogMulti->GetObject()));
}

/// Some cores only mark a part when it is pressed for the first time.
TEST_F(Ka2MainMenuViewTest, AChaptersPartIsEnteredAtTheLatestByPressingItAgain) {
  frame.Ka2SystemData.Game.ChapterSelectFlag = -1;
  frame.Ka2HsMainMenu.ChapterSelectCursor = 3;
  for (int visit = 0; visit < 2; ++visit) {
    for (int mode : {16, 5, 21}) Play(mode);
    for (auto& expected : {std::vector<int>(), {22}}) {
      controls.clear();
      view.OnDialogButtonClick(view.ChapterPlateSelect->Parts[1]->GetObject());
      EXPECT_EQ(Play(21).SelectChapterPlate, 2);
      EXPECT_EQ(controls, expected) << visit;
    }
  }
}

TEST_F(Ka2MainMenuViewTest, ATouchedChapterTakesThePlaceOfTheEnteredOne) {
  frame.Ka2SystemData.Game.ChapterSelectFlag = -1;
  frame.Ka2HsMainMenu.ChapterSelectCursor = 3;
  for (int mode : {15, 4, 16, 5, 21}) Play(mode);
  controls.clear();
  Tap(4);
  EXPECT_TRUE(controls.empty()) << "a chapter whose parts are already shown isn't entered again";
  Tap(5);
  Play(21);
  EXPECT_EQ(controls, std::vector{23}) << "a touch on another chapter first leads back";
  EXPECT_EQ(Play(5).SelectChapter, 5);
  EXPECT_EQ(Play(5).SelectChapter, 0);
}

TEST_F(Ka2MainMenuViewTest, ChaptersWithoutAPictureShowTheDefaultOne) {
  view.MenuImage->SeqMenuAtlas = {"ka2/menu"};
  frame.Ka2SystemData.Game.ChapterSelectFlag = 1;
  for (int mode : {15, 4, 16, 5}) Play(mode);
  EXPECT_EQ(view.MenuImage->Image->GetShownSprite(), Asset<Sprite>::Get("ka2/menu/SeqImg001"));
  EXPECT_EQ(view.MenuImage->Text->Text, "");
}

TEST_F(Ka2MainMenuViewTest, IsClosedWhileTouchInputIsOff) {
  Set(GameSetting::TouchEnabled, false);
  frame.Ka2HsMainMenu.Mode = decltype(frame.Ka2HsMainMenu.Mode)(4);
  UpdateView();
  EXPECT_FALSE(view.GetState().Active);
  EXPECT_TRUE(TakeRequests<GameKa2::Ka2UpdateMainMenuRequest>().empty());
}

TEST(MenuPagesTest, FlagsOpenTheEntries) {
  using namespace MenuPages;
  struct Case {
    Page MenuPage;
    int Chapters, Modes, Status;
    std::string Entries;  // the numbers in their names; "-" for a hidden entry
    std::string Pictures;
  };
  const Case cases[] = {
      {Main, 0, 0, 0, "015 013 013 013 013 004 002", "000 022 022 022 022 004 002"},
      {Main, 1, 7, 0x80, "000 001 003 014 009 004 002", "000 001 003 013 018 004 002"},
      {Chapters, 9, 0, 0, "000 001 - - - - - -", "005 006 022 022 022 022 022 022"},
      {Special, 0, 0x1118, 0, "006 005 013 013 010 013 013 013 018", "015 014 022 022 019 022 022 022 025"},
  };
  for (auto& [page, chapters, modes, status, entries, pictures] : cases) {
    Game::UpdateFrame frame;
    frame.Ka2SystemData.Game = {.ChapterSelectFlag = chapters, .ModeOpenflg = modes};
    frame.Ka2Savedata.ScrData.resize(1);
    frame.Ka2Savedata.ScrData[0].Status = status;
    std::string names, shown;
    for (auto& entry : GetEntries(page, frame)) {
      names +=
          (names.empty() ? "" : " ") + (entry.IsShown ? std::string(entry.Name.substr(entry.Name.size() - 3)) : "-");
      shown += (shown.empty() ? "" : " ") + std::string(entry.Picture.substr(entry.Picture.size() - 3));
    }
    EXPECT_EQ(names, entries);
    EXPECT_EQ(shown, pictures);
  }
}

}  // namespace Kas
