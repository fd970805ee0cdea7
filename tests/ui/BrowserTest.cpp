#include "engine/animation/UIPlayable.h"
#include "engine/ui/EventSystem.h"
#include "tests/ui/MainUiTest.h"

namespace Kas {

/// Records the browser's calls, and fails where the test says so.
class TrialPage : public Page {
 public:
  static inline std::string Calls, Failing, Next;
  static inline bool AllowsBack = true;

  Task OnLoadPage(Option option) override {
    Note("load", *option);
    co_await NextFrame();
  }
  void OnStartPage(const Option& option) override { Note("start", *option); }
  void OnChangeState(const Option& option) override { Note("change", *option); }
  void OnActivatePage(const Option& option) override { Note("activate", *option); }
  Task AfterActivate(Option option) override {
    Note("after", *option, ScreenLocker::IsLocked() ? "-locked" : "");
    co_return;
  }
  Task OnFinishGoTo(Option option) override {
    Note("finish", *option);
    if (auto next = std::exchange(Next, ""); !next.empty()) {
      auto opened = Browser::GoTo(next);
      co_await AsWait(opened);
      ADD_FAILURE() << "the page's task ends with the page";
    }
  }
  bool OnBackKeyPushed(const Option&) override { return AllowsBack; }
  Task OnDeactivatePage() override {
    Note("deactivate", {});
    co_return;
  }
  void OnSaveState(const Option& option) override { Note("save", *option); }

 private:
  static void Note(const std::string& call, const PageOption& option, const char* suffix = "") {
    Calls += call + suffix + option.GetStringParam("at") + " ";
    if (call == Failing) throw std::runtime_error("the page failed to " + call);
  }
};
REGISTER(TrialPage);

class BrowserTest : public MainUiTest {
 protected:
  BrowserTest() {
    if (!PreloadResource::Find("trialpage")) PreloadResource::Register("TrialPage", Templates::Load("ui/TrialPage"));
    Set(TrialPage::Failing, "");
    Set(TrialPage::AllowsBack, true);
    TrialPage::Calls.clear();
  }

  std::string GetPages() {
    std::string pages;
    for (auto& option : Browser::Instance->GetHistory())
      pages += option->GetPath() + option->GetStringParam("at") + " ";
    return pages;
  }
  size_t CountPageObjects() { return Scene::GetRoot().GetAllInChildren<Page>().size(); }

  /// Waits until everything is at rest. Returns which of the page's functions were called since the last time.
  std::string Finish() {
    Play(2.5);
    EXPECT_FALSE(ScreenLocker::IsLocked());
    EXPECT_TRUE(EventSystem::IsEnabled());
    EXPECT_LE(CountPageObjects(), 1u);
    return std::exchange(TrialPage::Calls, "");
  }
};

TEST_F(BrowserTest, GoesToPagesAndBack) {
  auto opened = Browser::GoTo("TrialPage?at=1");
  EXPECT_FALSE(EventSystem::IsEnabled());
  EXPECT_EQ(Finish(), "load1 start1 change1 activate1 after1 finish1 ");
  EXPECT_TRUE(opened.IsResolved());
  EXPECT_FALSE(AppBrowser::IsBackButton());
  EXPECT_FALSE(Browser::Back().GetValue());  // there is nothing to go back to

  Browser::GoTo("a/b/TrialPage?at=2", {.Fade = true});
  EXPECT_EQ(Finish(), "deactivate save1 load2 start2 change2 activate2 after2 finish2 ");
  EXPECT_TRUE(AppBrowser::IsBackButton());
  Browser::PushState("TrialPage?at=3");
  EXPECT_EQ(Finish(), "save2 change3 after3 finish3 ");
  EXPECT_EQ(GetPages(), "TrialPage1 a/b/TrialPage2 TrialPage3 ");

  TrialPage::AllowsBack = false;
  EXPECT_FALSE(Browser::Back().GetValue());
  EXPECT_EQ(GetPages(), "TrialPage1 a/b/TrialPage2 TrialPage3 ");
  TrialPage::AllowsBack = true;
  AppBrowser::Instance->OnBackButtonClick();
  EXPECT_EQ(Finish(), "save3 change2 after2 finish2 ");
  auto wentBack = Browser::Back(std::string("result"));
  EXPECT_EQ(Finish(), "deactivate save2 load1 start1 change1 activate1 after1 finish1 ");
  EXPECT_TRUE(wentBack.GetValue());
  auto& first = *Browser::Instance->GetHistory().front();
  EXPECT_TRUE(first.IsBack);
  EXPECT_EQ(std::any_cast<std::string>(first.BackResult), "result");

  for (int at : {2, 3, 4}) Browser::GoTo("TrialPage?at=" + std::to_string(at));
  Browser::GoTo("EmptyPage", {.ClearHistory = true});
  Finish();
  EXPECT_EQ(GetPages(), "EmptyPage ");
}

TEST_F(BrowserTest, SurvivesAFailingHook) {
  int count = 0;
  for (std::string failing : {"load", "start", "change", "activate", "after", "finish", "deactivate", "save"}) {
    SCOPED_TRACE(failing);
    bool staysCovered = ++count % 2 == 0;
    Browser::GoTo("TrialPage?at=1", {.ClearHistory = true});
    Finish();
    TrialPage::Failing = failing;
    auto opened = Browser::GoTo("TrialPage?at=2", {.Fade = true, .NoFadein = staysCovered});
    EXPECT_EQ(Finish(), std::string("deactivate save1 load2 start2 change2 activate2 after") +
                            (staysCovered ? "-locked" : "") + "2 finish2 ");
    TrialPage::Failing = "";
    EXPECT_THROW(opened.GetValue(), std::runtime_error);
    EXPECT_TRUE(Browser::Instance->GetCurrentWindow()->GetObject().IsActiveInScene());
  }
  Log::Lines.clear();
}

/// Input is locked until the old page has played its end. Whatever happens to that page, the lock has to end.
TEST_F(BrowserTest, AnInterruptedCloseStillUnlocksInput) {
  if (!PreloadResource::Find("playingpage")) PreloadResource::Register("MovingPage", Templates::Load("ui/MovingPage"));
  const std::function<void(Object&)> interruptions[] = {
      [](Object&) {},
      [](Object& page) { page.SetActive(false); },
      [](Object& page) { page.Get<UIPlayable>()->Play("Open"); },
      [](Object& page) { page.Destroy(); },
  };
  for (auto& interrupt : interruptions) {
    Browser::GoTo("MovingPage", {.ClearHistory = true});
    Finish();
    Browser::GoTo("EmptyPage");
    Step(2);
    ASSERT_EQ(Browser::Instance->GetCurrentWindow()->GetObject().Get<UIPlayable>()->GetCurrentStateName(), "Close");
    interrupt(Browser::Instance->GetCurrentWindow()->GetObject());
    Finish();
  }
}

TEST_F(BrowserTest, SurvivesAPageThatDoesNotExist) {
  Browser::GoTo("TrialPage?at=1");
  Finish();
  auto opened = Browser::GoTo("NoSuchPage", {.Fade = true});
  Finish();
  EXPECT_THROW(opened.GetValue(), std::runtime_error);
  Browser::Back();
  EXPECT_EQ(Finish(), "load1 start1 change1 activate1 after1 finish1 ");
  EXPECT_THROW(Browser::GoTo("TrialPage?at=1&at=2"), std::invalid_argument);
  Log::Lines.clear();
}

TEST_F(BrowserTest, TakesOneSwitchAfterTheOther) {
  Browser::GoTo("TrialPage?at=1");
  Browser::GoTo("TrialPage?at=2");
  Browser::Back();
  Browser::GoTo("TrialPage?at=3");
  Finish();
  EXPECT_EQ(GetPages(), "TrialPage1 TrialPage3 ");
}

TEST_F(BrowserTest, APageMayContinueToTheNext) {
  TrialPage::Next = "TrialPage?at=2";
  auto opened = Browser::GoTo("TrialPage?at=1", {.BackgroundColor = {0, 0, 0, 1}});
  Finish();
  EXPECT_TRUE(opened.IsResolved());
  EXPECT_EQ(GetPages(), "TrialPage1 TrialPage2 ");
  EXPECT_EQ(AppBrowser::Instance->BackgroundImage->Color.A, 0);
}

TEST_F(BrowserTest, ReadsAddresses) {
  PageOption option;
  option.SetAddress("pgx:///SaveDataSelectPage?mode=save&a=1.5&b&c=false&d=%E8%97%8D%20&e=7x");
  EXPECT_EQ(option.GetPath(), "SaveDataSelectPage");
  EXPECT_EQ(option.GetStringParam("mode"), "save");
  EXPECT_EQ(option.GetStringParam("d"), "藍 ");
  EXPECT_EQ(option.GetStringParam("none", "-"), "-");
  EXPECT_EQ(option.GetFloatParam("a"), 1.5f);
  EXPECT_EQ(option.GetIntParam("e", 3), 3);
  EXPECT_TRUE(option.GetBoolParam("a"));
  EXPECT_FALSE(option.GetBoolParam("b", true));
  EXPECT_FALSE(option.GetBoolParam("c", true));
  EXPECT_TRUE(option.GetBoolParam("none", true));
}

}  // namespace Kas
