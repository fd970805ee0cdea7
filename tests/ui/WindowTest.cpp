#include "input/Hid.h"
#include "tests/ui/MainUiTest.h"

namespace Kas {

class WindowTest : public MainUiTest {
 protected:
  Popup& GetPopup() { return *AppBrowser::Instance->GetObject().GetPart("WindowTop").GetAllBelow<Popup>().back(); }
  void Tap(const Ref<Button>& button) { UiTest::Tap(button->GetRect().GetWorldCenter()); }
};

TEST_F(WindowTest, PopupsAnswerOnce) {
  struct Case {
    const char* What;
    Popup::Option Option;
    std::function<void(Popup& popup)> Act;
    bool IsClosed, Answer;
    const char* Called;
  };
  auto yes = [&](Popup& popup) { Tap(popup.YesButton); };
  auto no = [&](Popup& popup) { Tap(popup.NoButton); };
  auto backKey = [&](Popup&) { Press(Key::Escape), Step(); };
  auto enter = [&](Popup&) { Press(Key::Enter); };
  const Case cases[] = {
      {"yes", {}, yes, true, true, "yes"},
      {"no", {}, no, true, false, "no"},
      {"the back key", {}, backKey, true, false, "no"},
      {"a back key that doesn't count", {.BackKeyEnabled = false}, backKey, false, false, ""},
      {"the Enter key on yes", {}, enter, true, true, "yes"},
      {"the Enter key on no", {.FirstFocusYesButton = false}, enter, true, false, "no"},
      {"the Enter key without an answer", {.ButtonLess = true}, enter, false, false, ""},
      {"too early a tap", {.WaitSecond = 1.5}, yes, false, false, ""},
      {"too early a back key", {.WaitSecond = 1.5}, backKey, false, false, ""},
      {"code", {}, [&](Popup&) { Popup::SafeForceClose = true, Step(); }, true, false, "no"},
      {"a tap beside it",
       {},
       [&](Popup&) {
         UiTest::Tap({800, 400});
       },
       false,
       false,
       ""},
  };
  auto& below = Add<Button>(*AppBrowser::Instance->ViewHolder, {}, {1900, 1000});
  below.Click.Add([] { ADD_FAILURE() << "pressed below the popup"; });
  EventSystem::Select(below.GetObject());
  for (auto [what, option, act, isClosed, expected, expectedCalls] : cases) {
    SCOPED_TRACE(what);
    std::string called;
    option.YesCallback = [&] { called += "yes"; };
    option.NoCallback = [&] { called += "no"; };
    auto answer = Popup::Open(option);
    Play(0.5);
    act(GetPopup());
    EXPECT_EQ(answer.IsResolved(), isClosed);
    EXPECT_EQ(called, expectedCalls);
    EXPECT_TRUE(TakeControls().empty()) << "the core hears nothing of it";
    ScreenLocker::UnlockAll();
    EXPECT_EQ(answer.GetValue(), expected);
    EXPECT_EQ(called, expectedCalls);  // a popup that goes with its page calls nobody
    EXPECT_EQ(EventSystem::GetSelected(), Ref<Object>(below.GetObject()));
    Step();
  }
}

/// A question opens under the mouse that has clicked: a slot to save in, for one.
TEST_F(WindowTest, ADoubleClickAnswersNoQuestion) {
  auto answer = Popup::Open({.Message = "Replace it?"});
  Play(0.2);
  Tap(GetPopup().YesButton);
  EXPECT_TRUE(answer.IsPending());
  Play(0.3);
  Tap(GetPopup().YesButton);
  EXPECT_TRUE(answer.IsResolved());

  auto byKeys = Popup::Open({.Message = "Again?"});  // they show what they choose
  Play(0.2);
  Press(Key::Enter);
  EXPECT_TRUE(byKeys.IsResolved());
}

/// Whoever takes up the keys after a tap sees first where they are.
TEST_F(WindowTest, AClosedWindowLeavesNothingChosenUnseen) {
  int answers = 0;
  auto& first = Add<Button>(*AppBrowser::Instance->ViewHolder, {}, {300, 100});
  first.Click.Add([&] { ++answers; });
  UiTest::Tap({900, 500});
  EventSystem::BeginAt(first.GetObject());
  Popup::Open({.Message = "?"});
  Play(0.5);
  Tap(GetPopup().NoButton);
  Step(2);
  EXPECT_EQ(ScreenLocker::ModelCount(), 0);
  for (int expected : {0, 1}) {
    Press(Key::Enter);
    EXPECT_EQ(answers, expected);
  }
}

/// Whoever owns a window may destroy it, or go with it.
TEST_F(WindowTest, AWindowMayGoByItself) {
  auto below = Popup::Open({.Message = "below"}), above = Popup::Open({.Message = "above"});
  Play(0.5);
  GetPopup().GetObject().Destroy();
  Step(2);
  EXPECT_FALSE(above.GetValue());
  EXPECT_FALSE(ScreenLocker::IsLocked());
  Press(Key::Enter);
  EXPECT_TRUE(below.GetValue());
  EXPECT_EQ(ScreenLocker::ModelCount(), 0);
  EXPECT_FALSE(EventSystem::HasWindow());
}

/// They would go with a page, and answer in the place of what the player was asked.
TEST_F(WindowTest, NoticesComeOneAfterTheOtherInTheGame) {
  auto question = Popup::Open({.Message = "before the game"});
  for (auto* text : {"full", "lost"}) Popup::TellInGame(Marker::RawText(text));
  Play(1);
  EXPECT_EQ(GetPopup().MessageObj->Text, "before the game");
  Browser::GoTo("EmptyPage");
  for (auto* text : {"full", "lost"}) {
    for (bool isRead : {false, true}) {  // or the core opens a page
      Play(1);
      EXPECT_EQ(ScreenLocker::ModelCount(), 1);
      EXPECT_EQ(GetPopup().MessageObj->Text, text);
      isRead ? ScreenLocker::Unmodal() : Browser::GoTo("EmptyPage").Done();
    }
  }
  Play(1);
  EXPECT_EQ(ScreenLocker::ModelCount(), 0);
}

/// What closes one window does nothing behind it.
TEST_F(WindowTest, ThePadGoesBackLikeTheBackKey) {
  Hid::ReloadSetting();
  auto answer = Popup::Open(Popup::Option{});
  Play(0.5);
  for (auto what : {Happening::PadDown, Happening::PadUp}) Happen(what, {}, 0);
  EXPECT_FALSE(answer.GetValue());
  EXPECT_TRUE(TakeControls().empty());
}

TEST_F(WindowTest, TwoTapsInOneFrameCloseOneWindow) {
  auto below = Popup::Open({.Message = "below"}), above = Popup::Open({.Message = "above"});
  Play(0.5);
  auto& popup = GetPopup();
  auto yes = UiSpace::ToScreen(popup.YesButton->GetRect().GetWorldCenter());
  auto no = UiSpace::ToScreen(popup.NoButton->GetRect().GetWorldCenter());
  for (auto what : {Happening::TouchBegan, Happening::TouchEnded}) {
    EventDoor::Push({what, 1, no, ""});
    EventDoor::Push({what, 2, yes, ""});
    Popup::SafeForceClose = what == Happening::TouchEnded;  // and the core wants it closed as well
    Step();
  }
  EXPECT_FALSE(above.GetValue());
  EXPECT_TRUE(below.IsPending());
  EXPECT_EQ(ScreenLocker::ModelCount(), 1);
}

TEST_F(WindowTest, LocksAreCounted) {
  ScreenLocker::Lock();
  Promise<> succeeds, fails;
  auto first = WithScreenLock(succeeds), second = WithScreenLock(fails);
  ScreenLocker::Unlock();
  succeeds.Resolve();
  EXPECT_TRUE(first.IsResolved());
  EXPECT_FALSE(EventSystem::IsEnabled());
  fails.Reject("no");
  EXPECT_THROW(second.GetValue(), std::runtime_error);
  EXPECT_TRUE(EventSystem::IsEnabled());

  ScreenLocker::Unlock();  // once too often: later locks hold all the same
  EXPECT_EQ(std::exchange(Log::Lines, {}).size(), 1u);
  ScreenLocker::Lock();
  EXPECT_FALSE(EventSystem::IsEnabled());
  ScreenLocker::Unlock();
  EXPECT_TRUE(EventSystem::IsEnabled());
}

TEST_F(WindowTest, TheBackKeyGoesToTheTop) {
  std::string called;
  auto older = ScreenLocker::PushBackKeyHandler([&] { called += "older "; });
  auto newer = ScreenLocker::PushBackKeyHandler([&] { called += "newer "; });
  Press(Key::Escape);
  auto locked = ScreenLocker::Modal();  // keeps taps away, and the key
  Press(Key::Escape);
  ScreenLocker::Unmodal();
  EXPECT_TRUE(locked.IsResolved());
  auto tapped = ScreenLocker::WaitForTap();
  Step();
  Press(Key::Escape);
  EXPECT_TRUE(tapped.IsResolved());
  tapped = ScreenLocker::WaitForTap();
  UiTest::Tap({-900, 500});
  EXPECT_TRUE(tapped.IsResolved());
  ScreenLocker::PopBackKeyHandler(newer);
  Press(Key::Escape);
  EXPECT_EQ(called, "newer older ");
  ScreenLocker::PopBackKeyHandler(older);
  EXPECT_THROW(ScreenLocker::PopBackKeyHandler(older), std::logic_error);
}

TEST_F(WindowTest, TheFrameOffersAWayOutOfTheTopWindow) {
  AppBrowser::ShowCurtain(false);
  auto& window = Scene::GetRoot().AddChild("Window");
  auto option = ScreenLocker::Option::Modal();
  option.ShowBackButton = true;
  auto closed = ScreenLocker::Modal(window, option);
  AppBrowser::ShowCurtain(false);
  EXPECT_TRUE(AppBrowser::IsBackButton());
  Popup::Open({.Message = "?"});
  AppBrowser::ShowCurtain(false);
  EXPECT_FALSE(AppBrowser::IsBackButton());
  ScreenLocker::Unmodal();
  AppBrowser::ShowCurtain(false);
  AppBrowser::Instance->OnBackButtonClick();
  EXPECT_TRUE(closed.IsResolved());
}

}  // namespace Kas
