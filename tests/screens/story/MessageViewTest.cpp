#include "core/CamScaler.h"
#include "engine/ui/UiTree.h"
#include "protocol/game/Adventure.h"
#include "protocol/game/FrameRequest.h"
#include "screens/LoadOrder.h"
#include "screens/story/MessageView.h"
#include "tests/screens/ViewTest.h"
#include "tests/ui/MainUiTest.h"
#include "ui/FrameState.h"
#include "ui/GameViews.h"

namespace Kas {

using Control = Game::KaCtrl;

class MessageViewTest : public ViewTest<MessageView> {
 protected:
  enum TouchKind { Nothing, Tap };
  static constexpr size_t window = 5;
  static constexpr int windowOff = 1 << 4;

  MessageViewTest() : ViewTest("story/MessageView") {
    frame.ScriptCtr.FlashAnimCtr.resize(10);
    frame.ScriptCtr.FlashAnimCtr[window] = 1;
  }

  /// Plays one core frame. Returns the controls that were pressed and, if there was a request, whether it asks to skip.
  std::pair<std::vector<Control>, std::optional<bool>> Play(TouchKind touch) {
    view.TouchAreaHandler->IsTaped = touch == Tap;
    auto pushed = PlayFrame();
    auto requests = TakeRequests<Game::UpdateMessageRequest>();
    return {pushed, requests.empty() ? std::optional<bool>() : requests[0].SuperSkip};
  }
};

TEST_F(MessageViewTest, TurnsTouchesIntoTheCoresControls) {
  using enum Game::KaCtrl;
  struct {
    const char* Description;
    int Status, Menu;
    TouchKind Touch;
    std::vector<Control> Pushed;
    std::optional<bool> Skips;
  } rows[] = {
      {"nothing", 0, 0, Nothing, {}, false},
      {"a tap reads on", 0, 0, Tap, {CtrlMessNext}, false},
      {"a tap brings the window back", windowOff, 0, Tap, {CtrlHideWindow}, {}},
      {"a hidden window isn't read", windowOff, 0, Nothing, {}, {}},
      {"under a menu", 0, 1, Tap, {}, {}},
  };
  for (auto& row : rows) {
    frame.ScriptData.Status = row.Status;
    frame.ScriptCtr.MenuState = row.Menu;
    EXPECT_EQ(Play(row.Touch), std::pair(row.Pushed, row.Skips)) << row.Description;
    EXPECT_EQ(view.IsActive, row.Menu == 0) << row.Description;
  }
  frame.ScriptCtr.MenuState = frame.ScriptData.Status = 0;
  Set(MessageView::AutoSkip, true);
  EXPECT_EQ(Play(Nothing), std::pair(std::vector{CtrlMessSkip}, std::optional(true)));
  EXPECT_EQ(Play(Tap), std::pair(std::vector{CtrlMessNext}, std::optional(false)));

  frame.ScriptCtr.FlashAnimCtr.clear();  // no window at all: the core's list of animations is empty
  EXPECT_EQ(Play(Tap), std::pair(std::vector<Control>(), std::optional<bool>()));
  EXPECT_FALSE(view.Contents->IsActive());
}

TEST_F(MessageViewTest, KnowsWhichAnimationsPlay) {
  struct {
    std::vector<int> Events, Labels;
    int Font;
    bool IsFull, IsAny;
  } rows[] = {{{}, {}, 0, false, false},          {{3, 700}, {}, 0, true, true}, {{999}, {}, 1, false, false},
              {{1000, 699}, {}, 0, false, false}, {{500}, {}, 0, false, false},  {{500}, {7}, 1, false, true}};
  for (auto& row : rows) {
    frame.ScriptCtr.FlashEventNo.assign(row.Events.begin(), row.Events.end());
    frame.ScriptCtr.FlashEventLabelBak.assign(row.Labels.begin(), row.Labels.end());
    frame.ScriptData.FontBuff = row.Font;
    EXPECT_EQ(Ka1State::IsPlayingFullScreenFlash(frame), row.IsFull);
    EXPECT_EQ(Ka1State::IsPlayingScriptFlash(frame), row.IsAny);
  }
  for (auto [counter, isOpen] : {std::pair(0, false), {1, true}, {10, true}, {11, false}, {12, true}}) {
    frame.ScriptCtr.FlashAnimCtr[window] = counter;
    EXPECT_EQ(Ka1State::IsNormalWindowOpen(frame), isOpen) << counter;
  }
}

/// The buttons of the message window stay in front of rooms and games that take touches everywhere. The handbook covers
/// them.
class MessageButtonsTest : public MainUiTest {
 protected:
  MessageButtonsTest() {
    CamScaler::ResetAspect();
    Open<Component>("ui/Managers");
    for (std::string path : LoadOrder::Ka1) {
      auto name = LoadOrder::GetName(path);
      GameViews::Add(name, Templates::Get(path).Copy(*AppBrowser::GetViewHolder()));
      if (name == "PocketbookView") break;
    }
  }
  ~MessageButtonsTest() override { GameViews::Clear(); }
};

TEST_F(MessageButtonsTest, RoomsAndGamesDontCoverTheButtons) {
  auto& view = GameViews::Get<MessageView>();
  Game::UpdateFrame frame;
  frame.ScriptCtr.FlashAnimCtr.resize(10);
  frame.ScriptCtr.FlashAnimCtr[2] = frame.ScriptCtr.FlashAnimCtr[5] = 7;  // both the buttons and the window are there
  view.UpdateView(frame);
  Play(0.5);
  for (auto& other : GameViews::GetAll()) {
    auto contents = other.Object->Find("Contents");
    if (!contents || other.Name == "MessageView" || other.Name == "PocketbookView") continue;
    contents->SetActive(true);
    UiTree::Gather();
    for (auto* name : {"Skip", "Auto"}) {
      auto button = view.AutoIconController->GetObject().Find(std::string("Shown/") + name);
      ASSERT_TRUE(button && button->IsActiveInScene());
      auto hit = UiTree::FindHit(button->GetInChildren<Button>()->GetRect().GetWorldCenter());
      while (hit && hit != button) hit = hit->GetParent();
      EXPECT_TRUE(hit) << other.Name << " mustn't cover " << name;
    }
    contents->SetActive(false);
  }
}

}  // namespace Kas
