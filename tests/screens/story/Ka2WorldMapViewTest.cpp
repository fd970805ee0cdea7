#include "core/CoreFrame.h"
#include "core/GameSetting.h"
#include "screens/story/Ka2WorldMapView.h"
#include "tests/ui/MainUiTest.h"

namespace Kas {

class Ka2WorldMapViewTest : public MainUiTest {
 protected:
  using State = GameKa2::Ka2HsTansaku;

  Ka2WorldMapViewTest() {
    Set(GameSetting::IsKa1, false);
    OpenUi("car");
    view = Templates::Get("story/Ka2WorldMapView").Copy(*AppBrowser::GetViewHolder()).Get<Ka2WorldMapView>();
    frame.ScriptCtr.MenuState = 255;
    frame.Ka2Tansaku.TansakuState = {
        .Initialized = true, .PadType = State::PadType::MapMove, .ScrMode = State::ScrMode::ScrDisp};
    Play(1);
  }

  /// Plays rendered frames, each with a frame of the core.
  void Play(double seconds = 0) {
    double end = Time::Game + seconds;
    do {
      Scene::Step();
      ++CoreFrame::Number;
      CoreFrame::UpdateFrameRequest = std::make_shared<Game::UpdateFrameRequest>();
      view->UpdateView(frame);
    } while (Time::Game < end - 0.001);
  }
  void SendTouch(EventType type, Vector2 position) {
    InputQueue::Push({type, 1, UiSpace::ToScreen(position), ""});
    Play();
  }

  Ref<Ka2WorldMapView> view;
  Game::UpdateFrame frame;
};

TEST_F(Ka2WorldMapViewTest, AFingerPullsTheCarAlongOrGetsOff) {
  using Controls = std::vector<Game::KaCtrl>;
  using enum Game::KaCtrl;
  struct Case {
    const char* Description;
    Vector2 From, To;
    float Stick;
    Controls Held, Released;
  };
  const Case cases[] = {
      {"slowly", {0, 0}, {40, 0}, 0.5f, {}, {}},
      {"fast", {0, 0}, {159, 0}, 1, {}, {}},
      {"as fast as it goes", {0, 0}, {-161, 0}, -1, {CtrlRun}, {}},
      {"a tap on the car", {299, 0}, {299, 0}, 0, {}, {CtrlMenuEnter}},
      {"a tap elsewhere", {300, 0}, {300, 0}, 0, {}, {}},
  };
  for (auto& [description, from, to, stick, held, released] : cases) {
    SCOPED_TRACE(description);
    SendTouch(EventType::TouchBegan, from);
    TakeControls();
    SendTouch(EventType::TouchMoved, to);
    EXPECT_NEAR(CoreFrame::UpdateFrameRequest->LstickX, stick, 0.01);
    EXPECT_EQ(TakeControls(), held);
    SendTouch(EventType::TouchEnded, to);
    Play(0.1);
    EXPECT_EQ(TakeControls(), released);
  }
}

TEST_F(Ka2WorldMapViewTest, OffersToGetOffAtAStop) {
  auto& name = frame.Ka2Tansaku.TansakuState.NameMode;
  EXPECT_EQ(view->GoButton->Alpha, 0);
  name = State::NameMode::Disp;
  Play(0.1);
  name = State::NameMode::Out;  // it disappears before it was fully visible
  Play(0.3);
  EXPECT_EQ(view->GoButton->Alpha, 0);
  name = State::NameMode::Disp;
  Play(0.3);
  EXPECT_EQ(view->GoButton->Alpha, 1);

  frame.Ka2ScriptData.SpfFlg = {2};  // somebody speaks
  Play(0.2);
  EXPECT_TRUE(view->Contents->IsActive());  // it fades
  Play(0.5);
  EXPECT_FALSE(view->Contents->IsActive());
}

TEST_F(Ka2WorldMapViewTest, AFingerThatWasLiftedBelowTheMenuWasNoTap) {
  SendTouch(EventType::TouchBegan, {0, 0});
  auto& menu = frame.ScriptCtr.Ka2MenuState;
  menu = decltype(frame.ScriptCtr.Ka2MenuState)(1);
  Play(0.1);
  SendTouch(EventType::TouchEnded, {0, 0});
  TakeControls();
  menu = {};
  Play(0.2);
  EXPECT_TRUE(TakeControls().empty());
}

}  // namespace Kas
