#include <fmt/format.h>

#include "core/AppUtil.h"
#include "core/CamScaler.h"
#include "core/Requests.h"
#include "protocol/Handlers.h"
#include "protocol/game/Adventure.h"
#include "protocol/game/ScriptFlags.h"
#include "screens/story/RoomTouch.h"
#include "screens/story/TansakuView.h"
#include "tests/ui/MainUiTest.h"
#include "ui/GameViews.h"

namespace Kas {

/// Tests what fingers do in title 1's rooms. Which thing is under a finger is left to the renderer's tests.
class RoomTouchTest : public MainUiTest {
 protected:
  RoomTouchTest() {
    CamScaler::ResetAspect();
    auto& object = Templates::Get("story/TansakuView").Copy(*AppBrowser::GetViewHolder());
    GameViews::Add("TansakuView", object);
    view = object.Get<TansakuView>();
    touch = view->Touch;
    frame.ScriptData.SpfFlg = {1 << Game::SCDATA_SPF_SEARCH};
    frame.Tansaku.TansakuState = {.Initialized = true, .Sync = 1};
    Play(1);
  }
  ~RoomTouchTest() override { GameViews::Clear(); }

  /// Plays rendered frames, each with a frame of the core.
  void Play(double seconds = 0) {
    double end = Time::Game + seconds;
    do {
      Scene::Step();
      ++CoreFrame::Number;
      view->UpdateView(frame);
    } while (Time::Game < end - 0.001);
  }
  void SendTouch(EventType type, Vector2 position) {
    InputQueue::Push({type, 1, UiSpace::ToScreen(position), ""});
    Play();
  }
  void Hold(Vector2 position, double seconds) {
    SendTouch(EventType::TouchBegan, position);
    Play(seconds);
  }
  bool IsHoopShown() const { return touch->Filter->GetObject().IsActive(); }

  Ref<TansakuView> view;
  Ref<RoomTouch> touch;
  Game::UpdateFrame frame;
};

TEST_F(RoomTouchTest, ObservingEndsWhenSomebodyBeginsToSpeak) {
  Hold({0, 0}, 0.3);
  EXPECT_TRUE(IsHoopShown());
  frame.ScriptData.SpfFlg[0] |= 1 << Game::SCDATA_SPF_MESS_DRAW;
  Play(0.4);
  EXPECT_FALSE(touch->IsObserving() || IsHoopShown());
}

TEST_F(RoomTouchTest, AShortTapOnThePicturePicks) {
  struct Case {
    const char* Description;
    double Seconds;
    Vector2 From, To;
    bool Picks;
    double Pause = 1;  // seconds since the last tap
  };
  const Case cases[] = {
      {"a tap", 0.1, {0, 0}, {0, 0}, true},
      {"just in time", 0.48, {0, 0}, {0, 49}, true},
      {"too long", 0.52, {0, 0}, {30, 0}, false},
      {"a drag", 0.1, {0, 0}, {51, 0}, false},
      {"on the way out", 0.1, {582, 500}, {582, 500}, false},
      {"another tap", 0.1, {100, 100}, {100, 100}, true},
      {"at once after it, since it hit nothing", 0.1, {100, 100}, {100, 100}, true, 0.2},
  };
  auto step = [] {
    Scene::Step();
    ++CoreFrame::Number;
  };
  for (auto& [description, seconds, from, to, picks, pause] : cases) {
    SCOPED_TRACE(description);
    for (double end = Time::Game + pause; Time::Game < end;) step();
    InputQueue::Push({EventType::TouchBegan, 1, UiSpace::ToScreen(from), ""});
    step();
    InputQueue::Push({EventType::TouchMoved, 1, UiSpace::ToScreen(to), ""});
    for (double end = Time::Game + seconds - 0.02; Time::Game < end;) step();
    InputQueue::Push({EventType::TouchEnded, 1, UiSpace::ToScreen(to), ""});
    step();
    EXPECT_EQ(bool(touch->TakeTap()), picks);
  }
}

/// A press may become long between two frames.
TEST_F(RoomTouchTest, EachPressEitherPicksOrObserves) {
  for (double seconds = 0.4; seconds < 0.6; seconds += 1. / 120) {
    Hold({100, 0}, seconds);
    InputQueue::Push({EventType::TouchEnded, 1, UiSpace::ToScreen({100, 0}), ""});
    Scene::Step();
    ++CoreFrame::Number;
    EXPECT_NE(touch->IsObserving(), bool(touch->TakeTap())) << seconds;
    if (touch->IsObserving()) {
      EXPECT_EQ(touch->ButtonRoot->Position.X, 100) << seconds;
      EXPECT_EQ(touch->Filter->Alpha, 1) << seconds;
    }
    touch->StopObserving();
    Play(1);
  }
}

TEST_F(RoomTouchTest, HoldingAFingerStillStartsObserving) {
  Hold({100, 0}, 0.15);
  EXPECT_FALSE(IsHoopShown());
  Play(0.2);
  EXPECT_NEAR(touch->Filter->Alpha, 0.5, 0.1);
  SendTouch(EventType::TouchMoved, {130, 0});  // the finger moves too far away
  Play(1);
  EXPECT_FALSE(IsHoopShown() || touch->IsObserving());
  SendTouch(EventType::TouchEnded, {130, 0});

  TakeRequests<Game::SuperObservationRequest>();
  Hold({100, 0}, 0.6);
  Play(0.5);
  EXPECT_TRUE(touch->IsObserving());
  EXPECT_EQ(TakeRequests<Game::SuperObservationRequest>().size(), 1u);
  EXPECT_FALSE(view->Exit->IsActive() || view->Observation->IsActive());
  EXPECT_EQ(AppBrowser::GetStatByTopLevel().ShowMenuButton.Value, false);
  SendTouch(EventType::TouchEnded, {100, 0});
  Hold({100, 0}, 0.1);
  SendTouch(EventType::TouchEnded, {100, 0});
  EXPECT_TRUE(touch->IsObserving() && !touch->TakeTap()) << "a tap beside the names picks nothing";

  frame.ScriptCtr.MenuState = 1;  // anything that hides the room ends it
  Play();
  EXPECT_FALSE(touch->IsObserving());
  EXPECT_FALSE(AppBrowser::GetStatByTopLevel().ShowMenuButton.Overrided);
}

/// If the core got the back key, it would leave the room.
TEST_F(RoomTouchTest, TheBackKeyEndsObservingAndStaysInTheRoom) {
  for (auto key : {Key::Escape, Key::Z}) {
    Hold({100, 0}, 1.1);
    SendTouch(EventType::TouchEnded, {100, 0});
    EXPECT_TRUE(touch->IsObserving());
    Press(key);
    Play();
    EXPECT_FALSE(touch->IsObserving());
    Play(1);
  }
}

/// Every place is covered by exactly one part of the filter, so that no seam shows.
TEST_F(RoomTouchTest, TheWholeScreenGoesDarkAroundAFingerInACorner) {
  const std::pair<int, int> before{Screen::Width, Screen::Height};
  for (auto name : {"story/TansakuView", "story/Ka2TansakuView"}) {
    auto& filter =
        Templates::Get(name).Copy(*AppBrowser::GetViewHolder()).GetInChildren<RoomTouch>()->Filter->GetObject();
    for (auto [width, height] : {std::pair{1920, 1080}, {1024, 768}, {1560, 720}, {3840, 1080}}) {
      SCOPED_TRACE(fmt::format("{}, {} x {}", name, width, height));
      Device::Resize(width, height);
      Vector2 corner = UiSpace::GetScreenSize() * 0.499f;
      const Vector2 corners[] = {corner, {-corner.X, corner.Y}, corner * -1, {corner.X, -corner.Y}};
      for (auto& finger : corners)
        for (auto& other : corners) {
          if (&finger == &other) continue;
          filter.Get<Rect>()->Position = finger;
          auto parts = filter.GetAllInChildren<Image>();
          EXPECT_EQ(std::ranges::count_if(parts, [&](auto& part) { return part->GetRect().Contains(other); }), 1)
              << "finger at " << finger.X << ", " << finger.Y << ", seen at " << other.X << ", " << other.Y;
        }
    }
  }
  Device::Resize(before.first, before.second);
}

TEST_F(RoomTouchTest, TapsPickAgainSoonAfterTheHandbookOrAMessage) {
  auto tapPicks = [&] {
    Hold({100, 100}, 0.05);
    InputQueue::Push({EventType::TouchEnded, 1, UiSpace::ToScreen({100, 100}), ""});
    Scene::Step();
    ++CoreFrame::Number;
    return bool(touch->TakeTap());
  };
  view->DisableShootTime();
  Play(0.4);
  EXPECT_FALSE(tapPicks()) << "the tap that closed the book isn't meant for the room";
  Play(0.2);
  EXPECT_TRUE(tapPicks());

  Hold({100, 0}, 0.6);
  EXPECT_TRUE(touch->IsObserving());
  frame.ScriptData.SpfFlg = {1 << Game::SCDATA_SPF_SEARCH | 1 << Game::SCDATA_SPF_MESS_DRAW};
  Play(1);
  EXPECT_FALSE(touch->IsObserving() || IsHoopShown()) << "no names are shown while somebody speaks";
}

TEST_F(RoomTouchTest, NamesStandWhereThereIsRoom) {
  struct Case {
    const char* Description;
    float PressX;
    std::vector<float> Things;  // horizontal distances from the press
    const char *Left, *Right;   // the names in both columns, numbered from the rightmost thing on
  };
  const Case cases[] = {
      {"nothing near", 0, {241, -300}, "", ""},
      {"two", 0, {-100, 239}, "1", "0"},
      {"three", 0, {0, 100, -100}, "2", "01"},
      {"the four to the right", 0, {-200, -100, 0, 100, 200}, "23", "01"},
      {"near the right edge", 700, {0, 100, -100}, "012", ""},
      {"near the left edge", -700, {0, 100}, "", "01"},
  };
  for (auto& [description, pressX, things, left, right] : cases) {
    SCOPED_TRACE(description);
    Hold({pressX, 0}, 0.6);
    SendTouch(EventType::TouchEnded, {pressX, 0});
    Game::SuperObservationInfoList list;
    for (float distance : things) {
      auto position = AppUtil::UiToNativePosition(pressX + distance, 0);
      int order = int(std::count_if(things.begin(), things.end(), [=](float other) { return other > distance; }));
      list.ObservationList.push_back({.Id = 0, .Type = 2, .No = order, .X = position.X, .Y = position.Y});
    }
    Handlers::Find(Game::SuperObservationInfoList::GetMessageType())->Process(AnyMessage::Copy(list));
    auto getNames = [](Rect& column) {
      std::string names;
      for (auto& name : column.GetObject().GetAllInChildren<ObservationInfoParam>())
        names += std::to_string(name->Info.No);
      return names;
    };
    EXPECT_EQ(getNames(*touch->Left), left);
    EXPECT_EQ(getNames(*touch->Right), right);
    TakeRequests<Game::SelectedModelRequest>();
    if (*left || *right) {
      auto name = (*left ? touch->Left : touch->Right)->GetObject().GetInChildren<ObservationInfoParam>();
      touch->OnClickObsButton(name->GetObject());
      auto picked = TakeRequests<Game::SelectedModelRequest>();
      ASSERT_EQ(picked.size(), 1u);
      EXPECT_EQ(picked[0].Id, 20 + name->Info.No);
    } else {
      touch->OnClickCanceButton();
      EXPECT_TRUE(TakeRequests<Game::SelectedModelRequest>().empty());
    }
    EXPECT_FALSE(touch->IsObserving());
    Play(1);
  }
}

TEST_F(RoomTouchTest, ADragLooksAroundAndTheStickWalks) {
  SendTouch(EventType::TouchBegan, {0, 0});
  TakeRequests<Game::CameraRequest>();
  InputQueue::Push({EventType::TouchMoved, 1, UiSpace::ToScreen({96, 54}), ""});
  Scene::Step();  // a rendered frame without one of the core
  SendTouch(EventType::TouchMoved, {192, 108});
  auto moves = TakeRequests<Game::CameraRequest>();
  ASSERT_EQ(moves.size(), 1u);
  EXPECT_TRUE(moves[0].NeedUpdate);
  EXPECT_NEAR(moves[0].X, 0.05, 0.001);
  EXPECT_NEAR(moves[0].Y, -0.05, 0.001);
  Play();
  EXPECT_EQ(TakeRequests<Game::CameraRequest>().size(), 1u)
      << "the camera's request is also sent while the finger rests";
  SendTouch(EventType::TouchEnded, {192, 108});
  Play(0.2);
  moves = TakeRequests<Game::CameraRequest>();
  EXPECT_EQ(std::count_if(moves.begin(), moves.end(), [](auto& move) { return !move.NeedUpdate; }), 1);

  frame.Tansaku.IsCorridor = true;
  Play();
  EXPECT_TRUE(view->Map->IsActive() && view->MovePad->IsActive());
  auto middle = touch->Stick->Background->GetWorldCenter();
  for (auto [deflection, speed] : {std::pair(0.5f, 0.75f), {0.98f, 2.205f}, {0.f, 0.f}}) {
    SendTouch(EventType::TouchBegan, middle + Vector2{0, deflection * 144});
    TakeRequests<Game::InputPadData>();
    Play();
    auto pads = TakeRequests<Game::InputPadData>();
    ASSERT_EQ(pads.size(), 1u);
    EXPECT_NEAR(pads[0].LeftPadAxisY, -speed, 0.01);
    SendTouch(EventType::TouchEnded, middle);
  }
}

}  // namespace Kas
