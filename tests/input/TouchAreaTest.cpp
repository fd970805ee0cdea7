#include "core/AppUtil.h"
#include "core/FrameHooks.h"
#include "engine/platform/Screen.h"
#include "engine/ui/EventTrigger.h"
#include "input/ArrowUpdators.h"
#include "input/CommandRequesters.h"
#include "input/Gestures.h"
#include "input/TouchAreaHandler.h"
#include "protocol/game/FrameRequest.h"
#include "tests/engine/ui/UiTest.h"

namespace Kas {

class TouchAreaTest : public UiTest {
 protected:
  TouchArea& area = Add<TouchArea>(Scene::GetRoot(), {}, {400, 400});
  TouchAreaHandler& handler = area.GetObject().Add<TouchAreaHandler>();

  /// Each picture has a core frame.
  void Step(int frames = 1) {
    for (int i = 0; i < frames; ++i) {
      UiTest::Step();
      ++CoreFrame::Number;
    }
  }
  void Happen(Happening what, Vector2 place = {}, int64_t id = 1) {
    UiTest::Happen(what, place, id);
    ++CoreFrame::Number;
  }
  void Hold(double seconds) { Step(int(seconds * 60 + 0.5)); }
};

TEST_F(TouchAreaTest, TellsATapFromALongOneAndADrag) {
  struct Case {
    const char* What;
    double Seconds;
    Vector2 Way;
    bool IsTap;
  };
  const Case cases[] = {{"short", 0.1, {}, true},
                        {"long", 0.3, {}, false},
                        {"moved", 0.1, {60, 0}, false},
                        {"moved for long", 0.3, {60, 0}, false}};
  auto& sibling = Add<TouchArea>(Scene::GetRoot(), {900, 0}, {10, 10}).GetObject().Add<TouchAreaHandler>();
  area.SiblingTouchArea = sibling.TouchArea;
  for (auto& [what, seconds, way, isTap] : cases) {
    SCOPED_TRACE(what);
    Happen(Happening::TouchBegan, {10, 20});
    EXPECT_TRUE(handler.IsPushed);
    EXPECT_EQ(area.StartPosition, Vector2(10, 20));
    if (way != Vector2()) Happen(Happening::TouchMoved, Vector2{10, 20} + way);
    Hold(seconds);
    EXPECT_FALSE(handler.IsPushed);
    EXPECT_EQ(handler.IsLongTapping(), seconds > 0.2);
    EXPECT_EQ(sibling.IsLongTapping(), seconds > 0.2 && way == Vector2());
    EXPECT_EQ(area.DragDelta, way);
    Happen(Happening::TouchEnded, Vector2{10, 20} + way);
    EXPECT_EQ(handler.IsTaped, isTap);
    EXPECT_EQ(sibling.IsTaped, isTap);
    EXPECT_EQ(area.FlickDelta, way);
    Step();
    EXPECT_FALSE(handler.IsTaped);
    EXPECT_EQ(area.TouchCount, 0);
  }
}

/// Screens compare two core frames, which may be far apart or in one picture.
TEST_F(TouchAreaTest, TheCoreSeesEachTapOnce) {
  struct Speed {
    int Pictures, CoreFrames;  // in the same time
  };
  CoreFrame::UpdateFrameRequest = std::make_shared<Game::UpdateFrameRequest>();
  auto& single = Add<TouchAreaSingle>(Scene::GetRoot(), {600, 0}, {400, 400});
  for (auto [pictures, coreFrames] : {Speed{1, 1}, {3, 1}, {1, 4}}) {
    SCOPED_TRACE(testing::Message() << coreFrames << " core frames in " << pictures << " pictures");
    int taps = 0, presses = 0, singles = 0, held = 0, heldTwice = 0;
    bool wasHeld = false;
    constexpr int count = 20, rhythm = 11;
    for (int picture = 0; picture < (count + 1) * rhythm; ++picture) {
      int inTap = picture < count * rhythm ? picture % rhythm : rhythm;
      for (int finger : {0, 1}) {
        Vector2 place = UiSpace::ToScreen({600.f * float(finger), 0});
        if (inTap == 0) EventDoor::Push({Happening::TouchBegan, finger + 1, place, ""});
        if (inTap == 1) EventDoor::Push({Happening::TouchEnded, finger + 1, place, ""});
      }
      UiTest::Step();
      for (int i = 0; picture % pictures == 0 && i < coreFrames; ++i) {
        ++CoreFrame::Number;
        taps += handler.IsTaped;
        presses += handler.IsPushed;
        held = area.Pushed ? held + 1 : 0;
        heldTwice += held == 2;
        singles += single.IsPushed() && !wasHeld;
        wasHeld = single.IsPushed();
      }
    }
    EXPECT_EQ(taps, count);
    EXPECT_EQ(presses, count);
    EXPECT_EQ(singles, count);
    EXPECT_EQ(heldTwice, count);
  }
}

/// It touches by accident, or the player reads on with two.
TEST_F(TouchAreaTest, TwoFingersTogetherTapOnce) {
  for (int firstUp : {1, 2}) {
    int taps = 0;
    for (auto [what, finger] : {std::pair(Happening::TouchBegan, 1),
                                {Happening::TouchBegan, 2},
                                {Happening::TouchEnded, firstUp},
                                {Happening::TouchEnded, 3 - firstUp}}) {
      Happen(what, {float(finger) * 50, 0}, finger);
      taps += handler.IsTaped;
      Step(2);
    }
    EXPECT_EQ(taps, 1) << firstUp;
  }
}

TEST_F(TouchAreaTest, ASecondFingerOnlyPinches) {
  area.MultiTapEnabled = true;
  Happen(Happening::TouchBegan, {-50, 0}, 1);
  Happen(Happening::TouchBegan, {50, 0}, 2);
  EXPECT_EQ(area.TouchCount, 2);
  Happen(Happening::TouchMoved, {150, 0}, 2);
  EXPECT_FLOAT_EQ(area.PinchRate, 2);
  EXPECT_EQ(area.CurrentPosition, Vector2(-50, 0));
  Happen(Happening::TouchEnded, {150, 0}, 2);
  Happen(Happening::TouchBegan, {50, 0}, 2);
  EXPECT_FLOAT_EQ(area.PinchRate, 1);
}

/// As when a page opens under the finger.
TEST_F(TouchAreaTest, ACancelledPressIsOverAtOnceAndNoTap) {
  auto& single = Add<TouchAreaSingle>(Scene::GetRoot(), {600, 0}, {400, 400});
  int taps = 0;
  auto& control = area.GetObject().Add<TouchEventController>();
  control.TouchAction = control.LongTouchAction = [&] { ++taps; };
  Set(CoreFrame::UpdateFrameRequest, std::make_shared<Game::UpdateFrameRequest>());
  Happen(Happening::TouchBegan, {}, 1);
  Happen(Happening::TouchBegan, {600, 0}, 2);
  EXPECT_TRUE(area.Pushed && single.IsPushed());
  EventSystem::SetEnabled(false);
  EXPECT_FALSE(area.Pushed || single.IsPushed());
  EXPECT_EQ(area.TouchCount, 0);
  area.GetObject().SetActive(false);  // its page goes, too, and comes back
  area.GetObject().SetActive(true);
  EventSystem::SetEnabled(true);
  Step();
  EXPECT_FALSE(handler.IsTaped);
  Happen(Happening::TouchEnded, {}, 1);
  Hold(1.5);
  EXPECT_FALSE(handler.IsTaped);
  EXPECT_EQ(taps, 0);
}

/// Whoever has a finger on it while it goes, or the whole program does, taps nothing when it is there again.
TEST_F(TouchAreaTest, WhatLeavesUnderAFingerIsntTapped) {
  enum Way { Goes, GoesWithTheTap, IsPaused };
  for (auto way : {Goes, GoesWithTheTap, IsPaused}) {
    SCOPED_TRACE(way);
    Happen(Happening::TouchBegan);
    if (way == Goes) area.GetObject().SetActive(false);
    if (way == IsPaused) Scene::Pause(true);
    auto& closing = area.GetObject().Add<EventTrigger>();
    if (way == GoesWithTheTap) closing.Up.Add([&] { area.GetObject().SetActive(false); });
    Happen(Happening::TouchEnded);
    closing.SetEnabled(false);
    Scene::Pause(false);
    area.GetObject().SetActive(true);
    Step();
    EXPECT_FALSE(handler.IsTaped);
    area.SingleTap = way == Goes;  // then a finger elsewhere keeps the next tap
    Happen(Happening::TouchBegan);
    if (area.SingleTap) Happen(Happening::TouchBegan, {900, 0}, 2);
    Happen(Happening::TouchEnded);
    if (area.SingleTap) Happen(Happening::TouchEnded, {900, 0}, 2);
    EXPECT_TRUE(handler.IsTaped);
  }
}

/// Games in which keys steer an aim, and the mouse lies elsewhere.
TEST_F(TouchAreaTest, KeysActWhereTheMouseWasMovedLast) {
  struct Case {
    const char* What;
    Vector2 Mouse;
    bool SteersAfterwards, IsTold;
  };
  const Case cases[] = {{"on it", {60, 40}, false, true},
                        {"keys have steered since", {70, 40}, true, false},
                        {"on something else", {700, 0}, false, false},
                        {"back on it", {-80, 20}, false, true}};
  Happen(Happening::MouseMoved, {10, 10}, 0);
  for (auto& [what, mouse, steersAfterwards, isTold] : cases) {
    SCOPED_TRACE(what);
    Set(CoreFrame::UpdateFrameRequest, std::make_shared<Game::UpdateFrameRequest>());
    auto& request = *CoreFrame::UpdateFrameRequest;
    request.CtrlList.resize(size_t(Game::KaCtrl::CtrlCount));
    Happen(Happening::MouseMoved, mouse, 0);
    area.AimByMouse();
    if (steersAfterwards) Press(Key::Right);
    area.AimByMouse();
    EXPECT_FALSE(request.NeedUpdatePosition) << "to point is no touch";
    Happen(Happening::KeyDown, {}, int64_t(Key::Enter));
    request.CtrlList[size_t(Game::KaCtrl::CtrlMenuEnter)] = true;
    area.AimByMouse();
    EXPECT_EQ(request.NeedUpdatePosition, isTold);
    if (isTold) {
      auto place = AppUtil::UiToNativePosition(mouse.X, mouse.Y);
      EXPECT_EQ(Vector2(request.Position.X, request.Position.Y), Vector2(place.X, place.Y));
    }
    Happen(Happening::KeyUp, {}, int64_t(Key::Enter));
  }
}

TEST_F(TouchAreaTest, AMessageIsReadOnOrSkipped) {
  std::vector<int> controls;
  static std::vector<int>* pushed;
  pushed = &controls;
  Set(FrameHooks::PushKeyControl, {});
  FrameHooks::PushKeyControl.Set([](int control) { pushed->push_back(control); });
  auto& message = area.GetObject().Add<MessageCommandRequester>();

  constexpr int next = int(Game::KaCtrl::CtrlMessNext), skip = int(Game::KaCtrl::CtrlMessSkip);
  Happen(Happening::TouchBegan);
  message.OnTouchStart();
  Hold(0.4);
  message.OnTouchEnd();
  EXPECT_EQ(controls, std::vector{next});

  message.OnTouchStart();
  Hold(0.7);
  EXPECT_GT(std::count(controls.begin(), controls.end(), skip), 3);
  message.OnTouchEnd();
  EXPECT_EQ(std::count(controls.begin(), controls.end(), next), 1);
}

TEST_F(TouchAreaTest, DragsMoveTheCamera) {
  auto& camera = area.GetObject().Add<CameraCommandRequester>();
  auto& trigger = area.GetObject().Add<DragTrigger>();
  trigger.Down.Add([&] { camera.OnTouchStart(); });
  trigger.Drag.Add([&] { camera.OnMove(); });
  Happen(Happening::TouchBegan);
  EXPECT_THROW(camera.OnMove(), std::logic_error);  // bound to something that doesn't move
  Happen(Happening::TouchMoved, {190.8f, 108});     // a tenth of the screen each way
  Step(5);
  auto moves = TakeRequests<Game::CameraRequest>();
  ASSERT_EQ(moves.size(), 1);
  EXPECT_TRUE(moves[0].NeedUpdate);
  EXPECT_NEAR(moves[0].X * Screen::Width / 1920, 0.05, 0.001);
  EXPECT_NEAR(moves[0].Y * Screen::Height / 1080, -0.05, 0.001);

  // Nobody tells of the end; it is noticed in the third frame without a touch.
  Happen(Happening::TouchEnded, {190.8f, 108});
  Step(1);
  EXPECT_TRUE(TakeRequests<Game::CameraRequest>().empty());
  Step(5);
  moves = TakeRequests<Game::CameraRequest>();
  ASSERT_EQ(moves.size(), 1);
  EXPECT_FALSE(moves[0].NeedUpdate);
}

TEST_F(TouchAreaTest, DirectionsSettle) {
  ArrowPadUpdator pad;
  auto feed = [&](IArrowUpdator& updator, Vector2 axis) {
    Step();
    updator.Update(axis);
    return updator.Pos;
  };
  for (int i = 0; i < 3; ++i) EXPECT_EQ(feed(pad, {1, 0}), Vector2());
  EXPECT_EQ(feed(pad, {1, 0}), Vector2(1, 0));
  EXPECT_EQ(feed(pad, {1, 1}), Vector2(1, 1));
  EXPECT_EQ(feed(pad, {0.5f, 0}), Vector2());

  ArrowStickUpdator stick;
  EXPECT_EQ(feed(stick, {0.6f, 0}), Vector2());
  EXPECT_EQ(feed(stick, {0.7f, 0.7f}), Vector2(1, 1));
  EXPECT_EQ(feed(stick, {0.98f, -0.17f}), Vector2(1, 0));
  EXPECT_EQ(feed(stick, {0, -1}), Vector2(0, -1));
}

TEST_F(TouchAreaTest, ATouchIsShortOrLong) {
  int taps = 0, longTaps = 0;
  auto& control = area.GetObject().Add<TouchEventController>();
  control.TouchAction = [&] { ++taps; };
  control.LongTouchAction = [&] { ++longTaps; };
  auto& repeating = area.GetObject().Add<LongTapController>();
  int shortOnes = 0, repeated = 0;
  repeating.OnTouchEnd();  // before anything has begun
  repeating.Setup([&] { ++shortOnes; }, [&] { ++repeated; }, true);
  for (double seconds : {0.5, 1.1, 1.5}) {
    Happen(Happening::TouchBegan);
    repeating.OnTouchUp();
    Hold(seconds);
    Happen(Happening::TouchEnded);
    repeating.OnTouchEnd();
  }
  EXPECT_EQ(taps, 1);
  EXPECT_EQ(longTaps, 2);
  EXPECT_EQ(shortOnes, 1);
  EXPECT_NEAR(repeated, (0.5 + 0.9) * 60, 6);
}

TEST_F(TouchAreaTest, AFlickIsShortAndFar) {
  struct Case {
    double Seconds;
    float Length;
    bool IsFlick;
  };
  for (auto& [seconds, length, isFlick] : {Case{0.3, 0.2f, true}, {0.35, 0.2f, false}, {0.1, 0.1f, false}}) {
    FlickInfo flick;
    flick.SetTouchPosition({});
    Hold(seconds);
    EXPECT_EQ(flick.SetReleasePosition({0, length}), isFlick);
    EXPECT_EQ(flick.IsValid, isFlick);
  }
  Log::Lines.clear();
}

}  // namespace Kas
