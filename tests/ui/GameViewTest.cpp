#include "core/GameSetting.h"
#include "tests/ui/MainUiTest.h"
#include "ui/BaseGameView.h"
#include "ui/DebugLog.h"
#include "ui/GameViewChild.h"

namespace Kas {

enum class Stage { Idle, Talking, Leaving };

/// Follows the core's select mode, and records which of its functions the base class calls.
class StagedView : public BaseGameView<Stage> {
 public:
  SETTING(bool, LogEnabled, false);
  std::string Calls;

  using BaseGameView::ProcessMenu;

 private:
  Stage GetMode(const Game::UpdateFrame& frame) override { return Stage(frame.ScriptCtr.SelectMode); }
  void EnterMode(Stage mode, const Game::UpdateFrame&) override { Note("enter", mode); }
  void ExitMode(Stage mode, const Game::UpdateFrame&) override { Note("exit", mode); }
  void Process(Stage mode, const Game::UpdateFrame&) override { Note("process", mode); }
  void BeforeProcess(const Game::UpdateFrame& frame) override {
    GetState().Active = frame.ScriptCtr.ShowCurtain;
    Calls += "before ";
  }
  void Note(const char* call, Stage mode) { Calls += call + std::to_string(int(mode)) + " "; }
};
REGISTER(StagedView);

class StagedPage : public PocketbookViewChild<Stage> {
 public:
  int FrameOuts = 0;

 private:
  Stage GetMode(const Game::UpdateFrame& frame) override { return Stage(frame.ScriptCtr.SelectMode); }
  void EnterFrameOut() override { ++FrameOuts; }
  BackButtonHandler::Predicate GetCanClickBackButton() override {
    return [](const Game::UpdateFrame& frame) { return frame.ScriptCtr.SelectMode == int(Stage::Talking); };
  }
};
REGISTER(StagedPage);

class GameViewTest : public SceneTest {
 protected:
  Game::UpdateFrame frame_;
};

TEST_F(GameViewTest, FollowsTheModesAndWorksWhileActive) {
  auto& view = Open<StagedView>("ui/StagedView");
  EXPECT_FALSE(view.Contents->IsActive());
  struct Case {
    int Mode;
    bool IsActive;
    const char* Calls;
  };
  const Case cases[] = {
      {0, false, "before "},         {1, false, "exit0 enter1 before "},         {1, true, "before process1 "},
      {1, true, "before process1 "}, {2, true, "exit1 enter2 before process2 "}, {0, false, "exit2 enter0 before "},
  };
  for (auto& [mode, isActive, calls] : cases) {
    frame_.ScriptCtr.SelectMode = mode;
    frame_.ScriptCtr.ShowCurtain = isActive;
    view.UpdateView(frame_);
    EXPECT_EQ(std::exchange(view.Calls, ""), calls);
    EXPECT_EQ(view.Contents->IsActive(), isActive);
  }
}

TEST_F(GameViewTest, LogsItsModesForDevelopers) {
  auto& view = Open<StagedView>("ui/StagedView");
  DebugLog::Text.clear();
  Set(StagedView::LogEnabled, true);
  frame_.ScriptCtr.ShowCurtain = true;
  view.UpdateView(frame_);
  for (int i = 0; i < 22; ++i) {
    frame_.ScriptCtr.SelectMode = i % 2;
    view.UpdateView(frame_);
    EXPECT_EQ(std::count(DebugLog::Text.begin(), DebugLog::Text.end(), '\n'), i > 20 ? 1 : i);
  }
  EXPECT_EQ(DebugLog::Text, "StagedView: change mode Idle -> Talking\n");
  DebugLog::Text.clear();
}

TEST_F(GameViewTest, AnOpenMenuHidesItsContents) {
  auto& view = Open<StagedView>("ui/StagedView");
  view.Contents->SetActive(true);
  auto& menuButton = view.GetState().AppBrowserState.ShowMenuButton;
  struct Case {
    bool IsKa1;
    int MenuState, Ka2MenuState;
    bool WithUi, IsOpen, IsShown;
  };
  const Case cases[] = {
      {true, 0, 1, true, false, true},  {true, 1, 0, false, true, true},   {true, 1, 0, true, true, false},
      {false, 1, 0, true, false, true}, {false, 0, -1, true, true, false},
  };
  for (auto& [isKa1, menuState, ka2MenuState, withUi, isOpen, isShown] : cases) {
    Set(GameSetting::IsKa1, isKa1);
    frame_.ScriptCtr.MenuState = menuState;
    frame_.ScriptCtr.Ka2MenuState = ka2MenuState;
    menuButton = Inherit;
    EXPECT_EQ(view.ProcessMenu(frame_, withUi), isOpen);
    EXPECT_EQ(menuButton.Overrided, isOpen);
    EXPECT_FALSE(menuButton.Value);
    EXPECT_EQ(view.ViewContents->IsShow, isShown);
    for (int i = 0; i < 30; ++i) Scene::Step();
    EXPECT_EQ(view.ViewContents->Group->Alpha, isShown);
    EXPECT_EQ(view.ViewContents->Group->BlocksPointers, isShown);
  }
}

TEST_F(GameViewTest, APartDecidesAboutTheBackButton) {
  auto& page = Scene::GetRoot().AddChild("Page").Add<StagedPage>();
  GameViewState state;
  page.Init(state, 0.5f);
  EXPECT_EQ(state.AppBrowserState.BackButtonAlpha.Value, 0.5f);
  struct Case {
    int Mode, Next;
    bool HasBack;
    int FrameOuts;
  };
  const Case cases[] = {{0, 0, false, 0}, {1, 0, true, 0},  {1, 16, true, 1},
                        {1, 16, true, 1}, {2, 0, false, 1}, {2, 16, false, 2}};
  for (auto& [mode, next, hasBack, frameOuts] : cases) {
    frame_.ScriptCtr.SelectMode = mode;
    frame_.PbState.Next = decltype(frame_.PbState.Next)(next);
    page.UpdateGame(frame_);
    EXPECT_TRUE(state.AppBrowserState.ShowBackButton.Overrided);
    EXPECT_EQ(bool(state.AppBrowserState.ShowBackButton.Value), hasBack);
    EXPECT_EQ(page.FrameOuts, frameOuts);
  }
}

}  // namespace Kas
