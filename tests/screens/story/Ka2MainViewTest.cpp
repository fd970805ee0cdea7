#include "core/GameSetting.h"
#include "protocol/game/Adventure.h"
#include "screens/story/Ka2MainView.h"
#include "screens/story/Ka2MessageView.h"
#include "tests/screens/ViewTest.h"
#include "ui/GameViews.h"

namespace Kas {

class Ka2MainViewTest : public ViewTest<Ka2MainView> {
 protected:
  Ka2MainViewTest() : ViewTest("story/Ka2MainView") {
    Set(GameSetting::IsKa1, false);
    frame.Ka2HsSequence.Mode = GameKa2::Ka2HsSequence::Mode::ESequence_Type_MainScript;
    frame.Ka2ScriptData.FlgData = {16};  // there is a handbook
    frame.ScriptCtr.FlashAnimCtr = {0, 0, 0, 0, 0, 2};
  }
  ~Ka2MainViewTest() override { GameViews::Clear(); }
};

TEST_F(Ka2MainViewTest, OffersHandbookAndLogWhileTheyCanBeRead) {
  struct Case {
    const char* Description;
    void (*Change)(Game::UpdateFrame& frame);
    bool IsMenuShown, IsLogShown;
  };
  const Case cases[] = {
      {"a message stands", [](auto&) {}, true, true},
      {"no window", [](auto& f) { f.ScriptCtr.FlashAnimCtr[5] = 3; }, false, false},
      {"a black window",
       [](auto& f) {
         f.ScriptCtr.FlashAnimCtr = {}, f.Ka2ScriptData.FlashAnimCtr = {0, 12};
       },
       true, true},
      {"a closed black window",
       [](auto& f) {
         f.ScriptCtr.FlashAnimCtr = {}, f.Ka2ScriptData.FlashAnimCtr = {0, 11};
       },
       false, false},
      {"a trial window", [](auto& f) { f.ScriptCtr.FlashAnimCtr = {}, f.Ka2HsTrialWindow.Mode = 10; }, true, true},
      {"no handbook yet", [](auto& f) { f.Ka2ScriptData.FlgData = {}; }, false, false},
      {"the rules are shown",
       [](auto& f) {
         f.ScriptCtr.FlashEventNo = {1, 750};
       },
       true, false},
      {"the handbook is open", [](auto& f) { f.ScriptCtr.Ka2MenuState = 1; }, false, false},
      {"the window is off", [](auto& f) { f.Ka2ScriptData.Status = 1 << 4; }, false, false},
      {"help", [](auto& f) { f.Ka2Help.Mode = GameKa2::Ka2Help::Mode::HelpMain; }, false, false},
      {"the title", [](auto& f) { f.Ka2HsSequence = {}; }, false, false},
      {"a prize machine at work keeps what was", [](auto& f) { f.Ka2Lotterbox.Mode = 5; }, false, false},
      {"a prize machine", [](auto& f) { f.Ka2Lotterbox.Mode = 10; }, true, false},
  };
  for (auto& [description, change, isMenuShown, isLogShown] : cases) {
    auto changed = frame;
    change(changed);
    view.UpdateView(changed);
    auto& buttons = view.GetState().AppBrowserState;
    EXPECT_EQ(buttons.ShowMenuButton.Value, isMenuShown) << description;
    EXPECT_EQ(buttons.ShowBacklogButton.Value, isLogShown) << description;
  }
}

TEST_F(Ka2MainViewTest, CoversThePictureWhileThePlayerIsLockedIn) {
  auto& curtain = view.EscapeCurtain->GetObject();
  auto play = [&](bool isLockedIn, double seconds) {
    frame.Ka2ScriptData.SpfFlg = {0, 0, isLockedIn << (76 - 64)};
    view.UpdateView(frame);
    for (double end = Time::Game + seconds; Time::Game < end;) Scene::Step();
    return curtain.IsActive() ? curtain.Get<CanvasGroup>()->Alpha : -1;
  };
  EXPECT_EQ(play(false, 0.1), -1);
  EXPECT_EQ(play(true, 0.3), 1);
  EXPECT_LT(play(false, 0.1), 1);
  EXPECT_EQ(play(true, 0.5), 1);  // wanted again before it had gone
  EXPECT_EQ(play(false, 0.5), -1);
}

TEST_F(Ka2MainViewTest, AutoSkipIsSentExceptDuringTheQuenfold) {
  auto& messages = Open<Ka2MessageView>("story/Ka2MessageView");
  GameViews::Add("Ka2MainView", view.GetObject());
  Scene::Step();
  Scene::Step();
  EXPECT_EQ(messages.TouchArea->GetObject().GetParent(), view.Contents);  // behind all other screens

  Set(Ka2MessageView::AutoSkip, false);
  auto send = [&] {
    messages.UpdateView(frame);
    return TakeRequests<Game::UpdateMessageRequest>().at(0).SuperSkip;
  };
  EXPECT_FALSE(send());
  Ka2MessageView::AutoSkip = true;
  EXPECT_TRUE(send());
  frame.Ka2Quenfold.Active = true;
  EXPECT_FALSE(send());
}

}  // namespace Kas
