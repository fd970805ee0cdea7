#include "core/AppUtil.h"
#include "core/CoreFrame.h"
#include "core/GameSetting.h"
#include "engine/ui/UiTree.h"
#include "protocol/game/ScriptFlags.h"
#include "protocol/game/UpdateFrame.h"
#include "tests/ui/MainUiTest.h"
#include "ui/GameViews.h"

namespace Kas {

/// A screen without contents. Its state says which buttons and curtains it needs.
class LayerView : public Component, public IGameView {
 public:
  GameViewState& GetState() override { return state_; }
  void UpdateView(const Game::UpdateFrame&) override {}

 private:
  GameViewState state_;
};
REGISTER(LayerView);

class AppBrowserTest : public MainUiTest {
 protected:
  ~AppBrowserTest() override { GameViews::Clear(); }

  AppBrowserState& AddView(const std::string& name, bool isActive = true) {
    auto& object = AppBrowser::Instance->ViewHolder->AddChild(name);
    auto& state = object.Add<LayerView>().GetState();
    state.Active = isActive;
    GameViews::Add(name, object);
    return state.AppBrowserState;
  }
  static float GetAlpha(const Ref<Object>& button) {
    return button->IsActive() ? button->Get<CanvasGroup>()->Alpha : 0;
  }
};

TEST_F(AppBrowserTest, TheHighestLayerThatDecidesWins) {
  auto &first = AddView("First"), &second = AddView("Second"), &hidden = AddView("Hidden", false);
  auto& top = AppBrowser::GetStatByTopLevel();
  using Request = Mergeable<bool>;
  struct Case {
    Request First, Second, Hidden, Top;
    bool Core, IsShown;
  };
  const Case cases[] = {
      {Inherit, Inherit, Inherit, Inherit, false, false}, {Inherit, Inherit, Inherit, Inherit, true, true},
      {false, Inherit, Inherit, Inherit, true, false},    {true, false, Inherit, Inherit, false, false},
      {false, true, Inherit, Inherit, false, true},       {Inherit, Inherit, true, Inherit, false, false},
      {Inherit, true, Inherit, false, true, false},       {Inherit, false, Inherit, true, false, true},
  };
  for (auto& row : cases) {
    SCOPED_TRACE(&row - cases);
    auto& [firstRequest, secondRequest, hiddenRequest, topRequest, coreRequest, isShown] = row;
    first.ShowCurtain = firstRequest;
    second.ShowCurtain = secondRequest;
    hidden.ShowCurtain = hiddenRequest;
    top.ShowCurtain = topRequest;
    AppBrowser::ShowCurtain(coreRequest);
    EXPECT_EQ(AppBrowser::IsCurtain(), isShown);
  }
  std::string names;
  for (auto& item : AppBrowser::GetStateList()) names += item.Name + " ";
  EXPECT_EQ(names, "Native First Second Page Modal TopLevel ");
}

TEST_F(AppBrowserTest, ButtonsChangeOnlyAfterAStableRequest) {
  auto& view = AddView("View");
  auto& frame = *AppBrowser::Instance;
  auto requestBackButton = [&](BackAction action, double seconds) {
    view.ShowBackButton = std::move(action);
    AppBrowser::ShowCurtain(false);
    Play(seconds);
  };
  EXPECT_EQ(GetAlpha(frame.BackButton), 0);
  requestBackButton(AppBrowser::DefaultBackAction(), 0.15);
  requestBackButton(nullptr, 0.5);
  EXPECT_EQ(GetAlpha(frame.BackButton), 0);
  requestBackButton(AppBrowser::DefaultBackAction(), 0.25);
  EXPECT_GT(GetAlpha(frame.BackButton), 0.2f);
  EXPECT_LT(GetAlpha(frame.BackButton), 0.8f);
  Play(0.1);
  EXPECT_EQ(GetAlpha(frame.BackButton), 1);
  Tap(frame.BackButton->Get<Rect>()->GetWorldCenter());
  EXPECT_EQ(TakeControls(), std::vector{Game::KaCtrl::CtrlMenuBack});

  requestBackButton(nullptr, 0.5);
  EXPECT_EQ(GetAlpha(frame.BackButton), 0);
  frame.OnBackButtonClick();  // does nothing: the screen wants no way back
  view.BackButtonAlpha = 0.5f;
  requestBackButton(AppBrowser::DefaultBackAction(), 0.5);
  EXPECT_EQ(GetAlpha(frame.BackButton), 0.5f);

  view.ShowMenuButton = view.ShowBacklogButton = true;
  requestBackButton(nullptr, 0.5);
  for (auto& button : {frame.MenuButton, frame.BacklogButton}) Tap(button->Get<Rect>()->GetWorldCenter());
  AppBrowser::DisableMenuButton(view);
  AppBrowser::ShowCurtain(false);
  Tap(frame.MenuButton->Get<Rect>()->GetWorldCenter());
  EXPECT_EQ(TakeControls(), (std::vector{Game::KaCtrl::CtrlShowHandbook, Game::KaCtrl::CtrlSelect}));
}

TEST_F(AppBrowserTest, HidingTheTextAlsoHidesTheButtons) {
  auto& view = AddView("View");
  view.ShowMenuButton = view.ShowBacklogButton = true;
  for (bool isKa1 : {true, false})
    for (bool isHidden : {false, true}) {
      SCOPED_TRACE(testing::Message() << isKa1 << isHidden);
      auto frame = std::make_shared<Game::UpdateFrame>();
      (isKa1 ? frame->ScriptData.Status : frame->Ka2ScriptData.Status) = isHidden << Game::SCDATA_STATUS_WINDOW_OFF;
      Set(GameSetting::IsKa1, isKa1);
      Set(CoreFrame::LastUpdateFrame, std::shared_ptr<const Game::UpdateFrame>(frame));
      AppBrowser::ShowCurtain(false);
      Play(0.5);
      for (auto& button : {AppBrowser::Instance->MenuButton, AppBrowser::Instance->BacklogButton})
        EXPECT_EQ(GetAlpha(button), !isHidden);
    }
}

/// The buttons fade out only after a moment, so the book has to cover them until then.
TEST_F(AppBrowserTest, ABookThatOpensCoversMenuAndLog) {
  auto& view = AddView("View");
  view.ShowMenuButton = view.ShowBacklogButton = true;
  auto& page = Templates::Get("blue/Page").Copy(*AppBrowser::GetViewHolder());
  for (bool isKa1 : {true, false})
    for (bool isOpen : {false, true}) {
      SCOPED_TRACE(testing::Message() << isKa1 << isOpen);
      auto frame = std::make_shared<Game::UpdateFrame>();
      if (isKa1) frame->ScriptCtr.MenuState = isOpen ? 3 : 0;
      else frame->ScriptCtr.Ka2MenuState = decltype(frame->ScriptCtr.Ka2MenuState)(isOpen);
      Set(GameSetting::IsKa1, isKa1);
      Set(CoreFrame::LastUpdateFrame, std::shared_ptr<const Game::UpdateFrame>(frame));
      AppBrowser::ShowCurtain(false);
      Play(0.5);
      for (auto& button : {AppBrowser::Instance->MenuButton, AppBrowser::Instance->BacklogButton})
        EXPECT_EQ(UiTree::FindHit(button->Get<Rect>()->GetWorldCenter()) == Ref<Object>(page), isOpen);
    }
}

/// On a tall screen, controls at the bottom edge stand outside the core's picture, where curtains are.
TEST_F(AppBrowserTest, CurtainsOfSmallGamesLeaveTheScreensUncovered) {
  auto& frame = *AppBrowser::Instance;
  auto views = frame.ViewHolder->GetSiblingIndex();
  for (auto& curtain : {frame.RectSurvivalCurtain, frame.RectKa2SurvivalCurtain, frame.RectLapetteCurtain})
    EXPECT_LT(curtain->GetObject().GetSiblingIndex(), views);
  EXPECT_GT(frame.RectCurtain->GetObject().GetSiblingIndex(), views);  // it covers movies, which are screens
}

/// If the screen is nearly 16:9, camps use the plain curtain, too, but without the black areas that it has for movies.
TEST_F(AppBrowserTest, CampsHaveNoBlackBarsOnNearly16To9) {
  auto& curtain = *AppBrowser::Instance->RectCurtain;
  Set(AppUtil::GScreenOverFlowY, 30);  // 16:10
  for (bool isKa1 : {true, false}) {
    Set(GameSetting::IsKa1, isKa1);
    AppBrowser::ShowSurvivalCurtain(true);
    EXPECT_EQ(curtain.Alpha, 1);
    for (auto& image : curtain.GetObject().GetAllInChildren<Image>())
      EXPECT_FALSE(image->GetObject().IsActiveInScene() && image->Color.A == 1) << image->GetObject().GetPath();
  }
}

/// These curtains' pictures are stretched so far that their edges are blurred, which nobody should see.
TEST_F(AppBrowserTest, CurtainsOfSmallGamesHideTheirEdges) {
  auto& curtain = AppBrowser::Instance->RectSurvivalCurtain->GetObject();
  float right = curtain.Get<Rect>()->GetFullSize().X / 2, top = curtain.Get<Rect>()->GetFullSize().Y / 2;
  auto getCorner = [&](const char* part, float x, float y) {
    auto& rect = *curtain.GetDescendant(part).Get<Rect>();
    auto box = rect.GetRectangle();
    return rect.GetPlacement()({box.X + x * box.Width, box.Y + y * box.Height});
  };
  EXPECT_GT(getCorner("Top", 1, 1).X, right + 20);
  EXPECT_GT(getCorner("Top", 1, 1).Y, top + 20);
  EXPECT_FLOAT_EQ(getCorner("Top", 1, 0).Y, 540);  // where the core's picture ends
  EXPECT_GT(getCorner("Right", 1, 1).X, right + 20);
  EXPECT_FLOAT_EQ(getCorner("Right", 0, 1).X, 960);
}

}  // namespace Kas
