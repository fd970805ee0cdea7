#include "input/Hid.h"
#include "tests/ui/MainUiTest.h"

namespace Kas {

class WindowTest : public MainUiTest {
 protected:
  Popup& GetPopup() {
    return *AppBrowser::Instance->GetObject().GetDescendant("WindowTop").GetAllInChildren<Popup>().back();
  }
  void Tap(const Ref<Button>& button) { UiTest::Tap(button->GetRect().GetWorldCenter()); }
};

TEST_F(WindowTest, PopupsAnswerOnce) {
  struct Case {
    const char* Description;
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
  below.Click.Add([] { ADD_FAILURE() << "the popup keeps presses from the button below"; });
  EventSystem::Select(below.GetObject());
  for (auto [description, option, act, isClosed, expected, expectedCalls] : cases) {
    SCOPED_TRACE(description);
    std::string calls;
    option.YesCallback = [&] { calls += "yes"; };
    option.NoCallback = [&] { calls += "no"; };
    auto answer = Popup::Open(option);
    Play(0.5);
    act(GetPopup());
    EXPECT_EQ(answer.IsResolved(), isClosed);
    EXPECT_EQ(calls, expectedCalls);
    EXPECT_TRUE(TakeControls().empty()) << "the core gets no control from the popup";
    ScreenLocker::UnlockAll();
    EXPECT_EQ(answer.GetValue(), expected);
    EXPECT_EQ(calls, expectedCalls);  // a popup that goes with its page calls nobody
    EXPECT_EQ(EventSystem::GetSelected(), Ref<Object>(below.GetObject()));
    Step();
  }
}

/// A question can open right under the mouse, after a click on a save slot for example. The second half of a double
/// click mustn't answer it.
TEST_F(WindowTest, ADoubleClickAnswersNoQuestion) {
  auto answer = Popup::Open({.Message = "Replace it?"});
  Play(0.2);
  Tap(GetPopup().YesButton);
  EXPECT_TRUE(answer.IsPending());
  Play(0.3);
  Tap(GetPopup().YesButton);
  EXPECT_TRUE(answer.IsResolved());

  auto byKeys = Popup::Open({.Message = "Again?"});  // keys show what is selected, so they count at once
  Play(0.2);
  Press(Key::Enter);
  EXPECT_TRUE(byKeys.IsResolved());
}

/// After a touch, the first key only shows what is selected, and the next key acts.
TEST_F(WindowTest, AfterAWindowTheFirstPressOnlyShowsTheSelection) {
  int answers = 0;
  auto& first = Add<Button>(*AppBrowser::Instance->ViewHolder, {}, {300, 100});
  first.Click.Add([&] { ++answers; });
  UiTest::Tap({900, 500});
  EventSystem::OfferFocus(first.GetObject());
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

/// The window's owner may destroy it, or be destroyed together with it.
TEST_F(WindowTest, AWindowMayBeDestroyedWithoutUnmodal) {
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

/// Notices wait for the game: over a page, they would be closed with it; over a question, they would take its answer.
TEST_F(WindowTest, NoticesComeOneAfterTheOtherInTheGame) {
  auto question = Popup::Open({.Message = "before the game"});
  for (auto* text : {"full", "lost"}) Popup::QueueNotice(Marker::RawText(text));
  Play(1);
  EXPECT_EQ(GetPopup().MessageObj->Text, "before the game");
  Browser::GoTo("EmptyPage");
  for (auto* text : {"full", "lost"}) {
    for (bool isRead : {false, true}) {  // false: the core opens a page, which closes the notice
      Play(1);
      EXPECT_EQ(ScreenLocker::ModelCount(), 1);
      EXPECT_EQ(GetPopup().MessageObj->Text, text);
      isRead ? ScreenLocker::Unmodal() : Browser::GoTo("EmptyPage").Done();
    }
  }
  Play(1);
  EXPECT_EQ(ScreenLocker::ModelCount(), 0);
}

/// A press that closes a window does nothing to what lies behind it.
TEST_F(WindowTest, ThePadGoesBackLikeTheBackKey) {
  Hid::ReloadSetting();
  auto answer = Popup::Open(Popup::Option{});
  Play(0.5);
  for (auto type : {EventType::PadDown, EventType::PadUp}) SendEvent(type, {}, 0);
  EXPECT_FALSE(answer.GetValue());
  EXPECT_TRUE(TakeControls().empty());
}

TEST_F(WindowTest, TwoTapsInOneFrameCloseOneWindow) {
  auto below = Popup::Open({.Message = "below"}), above = Popup::Open({.Message = "above"});
  Play(0.5);
  auto& popup = GetPopup();
  auto yes = UiSpace::ToScreen(popup.YesButton->GetRect().GetWorldCenter());
  auto no = UiSpace::ToScreen(popup.NoButton->GetRect().GetWorldCenter());
  for (auto type : {EventType::TouchBegan, EventType::TouchEnded}) {
    InputQueue::Push({type, 1, no, ""});
    InputQueue::Push({type, 2, yes, ""});
    Popup::SafeForceClose = type == EventType::TouchEnded;  // and the core wants it closed as well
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

TEST_F(WindowTest, TheBackKeyReachesOnlyTheTopmostHandler) {
  std::string calls;
  auto older = ScreenLocker::PushBackKeyHandler([&] { calls += "older "; });
  auto newer = ScreenLocker::PushBackKeyHandler([&] { calls += "newer "; });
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
  EXPECT_EQ(calls, "newer older ");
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
