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

  /// Steps rendered frames, each with one core frame.
  void Step(int frames = 1) {
    for (int i = 0; i < frames; ++i) {
      UiTest::Step();
      ++CoreFrame::Number;
    }
  }
  void SendEvent(EventType type, Vector2 position = {}, int64_t id = 1) {
    UiTest::SendEvent(type, position, id);
    ++CoreFrame::Number;
  }
  void Hold(double seconds) { Step(int(seconds * 60 + 0.5)); }
};

TEST_F(TouchAreaTest, DistinguishesTapsFromLongTouchesAndDrags) {
  struct Case {
    const char* Description;
    double Seconds;
    Vector2 Movement;
    bool IsTap;
  };
  const Case cases[] = {{"short", 0.1, {}, true},
                        {"long", 0.3, {}, false},
                        {"moved", 0.1, {60, 0}, false},
                        {"moved for long", 0.3, {60, 0}, false}};
  auto& sibling = Add<TouchArea>(Scene::GetRoot(), {900, 0}, {10, 10}).GetObject().Add<TouchAreaHandler>();
  area.SiblingTouchArea = sibling.TouchArea;
  for (auto& [description, seconds, movement, isTap] : cases) {
    SCOPED_TRACE(description);
    SendEvent(EventType::TouchBegan, {10, 20});
    EXPECT_TRUE(handler.IsPushed);
    EXPECT_EQ(area.StartPosition, Vector2(10, 20));
    if (movement != Vector2()) SendEvent(EventType::TouchMoved, Vector2{10, 20} + movement);
    Hold(seconds);
    EXPECT_FALSE(handler.IsPushed);
    EXPECT_EQ(handler.IsLongTapping(), seconds > 0.2);
    EXPECT_EQ(sibling.IsLongTapping(), seconds > 0.2 && movement == Vector2());
    EXPECT_EQ(area.DragDelta, movement);
    SendEvent(EventType::TouchEnded, Vector2{10, 20} + movement);
    EXPECT_EQ(handler.IsTaped, isTap);
    EXPECT_EQ(sibling.IsTaped, isTap);
    EXPECT_EQ(area.FlickDelta, movement);
    Step();
    EXPECT_FALSE(handler.IsTaped);
    EXPECT_EQ(area.TouchCount, 0);
  }
}

/// Screens compare two core frames, which may be several rendered frames apart, or run within one rendered frame.
TEST_F(TouchAreaTest, TheCoreSeesEachTapOnce) {
  struct Speed {
    int Pictures, CoreFrames;  // in the same time
  };
  CoreFrame::UpdateFrameRequest = std::make_shared<Game::UpdateFrameRequest>();
  auto& single = Add<TouchAreaSingle>(Scene::GetRoot(), {600, 0}, {400, 400});
  for (auto [pictures, coreFrames] : {Speed{1, 1}, {3, 1}, {1, 4}}) {
    SCOPED_TRACE(testing::Message() << coreFrames << " core frames in " << pictures << " pictures");
    int taps = 0, presses = 0, singlePresses = 0, heldFrames = 0, heldTwice = 0;
    bool wasHeld = false;
    constexpr int count = 20, framesPerTap = 11;
    for (int picture = 0; picture < (count + 1) * framesPerTap; ++picture) {
      int frameInTap = picture < count * framesPerTap ? picture % framesPerTap : framesPerTap;
      for (int finger : {0, 1}) {
        Vector2 position = UiSpace::ToScreen({600.f * float(finger), 0});
        if (frameInTap == 0) InputQueue::Push({EventType::TouchBegan, finger + 1, position, ""});
        if (frameInTap == 1) InputQueue::Push({EventType::TouchEnded, finger + 1, position, ""});
      }
      UiTest::Step();
      for (int i = 0; picture % pictures == 0 && i < coreFrames; ++i) {
        ++CoreFrame::Number;
        taps += handler.IsTaped;
        presses += handler.IsPushed;
        heldFrames = area.Pushed ? heldFrames + 1 : 0;
        heldTwice += heldFrames == 2;
        singlePresses += single.IsPushed() && !wasHeld;
        wasHeld = single.IsPushed();
      }
    }
    EXPECT_EQ(taps, count);
    EXPECT_EQ(presses, count);
    EXPECT_EQ(singlePresses, count);
    EXPECT_EQ(heldTwice, count);
  }
}

/// The second finger touches by accident, or the player taps with two.
TEST_F(TouchAreaTest, TwoFingersTogetherTapOnce) {
  for (int firstLifted : {1, 2}) {
    int taps = 0;
    for (auto [type, finger] : {std::pair(EventType::TouchBegan, 1),
                                {EventType::TouchBegan, 2},
                                {EventType::TouchEnded, firstLifted},
                                {EventType::TouchEnded, 3 - firstLifted}}) {
      SendEvent(type, {float(finger) * 50, 0}, finger);
      taps += handler.IsTaped;
      Step(2);
    }
    EXPECT_EQ(taps, 1) << firstLifted;
  }
}

TEST_F(TouchAreaTest, ASecondFingerOnlyPinches) {
  area.MultiTapEnabled = true;
  SendEvent(EventType::TouchBegan, {-50, 0}, 1);
  SendEvent(EventType::TouchBegan, {50, 0}, 2);
  EXPECT_EQ(area.TouchCount, 2);
  SendEvent(EventType::TouchMoved, {150, 0}, 2);
  EXPECT_FLOAT_EQ(area.PinchRate, 2);
  EXPECT_EQ(area.CurrentPosition, Vector2(-50, 0));
  SendEvent(EventType::TouchEnded, {150, 0}, 2);
  SendEvent(EventType::TouchBegan, {50, 0}, 2);
  EXPECT_FLOAT_EQ(area.PinchRate, 1);
}

/// A press is cancelled when a page opens under the finger.
TEST_F(TouchAreaTest, ACancelledPressEndsAtOnceWithoutATap) {
  auto& single = Add<TouchAreaSingle>(Scene::GetRoot(), {600, 0}, {400, 400});
  int taps = 0;
  auto& control = area.GetObject().Add<TouchEventController>();
  control.TouchAction = control.LongTouchAction = [&] { ++taps; };
  Set(CoreFrame::UpdateFrameRequest, std::make_shared<Game::UpdateFrameRequest>());
  SendEvent(EventType::TouchBegan, {}, 1);
  SendEvent(EventType::TouchBegan, {600, 0}, 2);
  EXPECT_TRUE(area.Pushed && single.IsPushed());
  EventSystem::SetEnabled(false);
  EXPECT_FALSE(area.Pushed || single.IsPushed());
  EXPECT_EQ(area.TouchCount, 0);
  area.GetObject().SetActive(false);  // its page goes, too, and comes back
  area.GetObject().SetActive(true);
  EventSystem::SetEnabled(true);
  Step();
  EXPECT_FALSE(handler.IsTaped);
  SendEvent(EventType::TouchEnded, {}, 1);
  Hold(1.5);
  EXPECT_FALSE(handler.IsTaped);
  EXPECT_EQ(taps, 0);
}

/// If the area is hidden or the program is paused while a finger is on it, that finger taps nothing once the area is
/// back.
TEST_F(TouchAreaTest, AnAreaHiddenUnderAFingerGetsNoTap) {
  enum Cause { Hidden, HiddenByTheTap, Paused };
  for (auto cause : {Hidden, HiddenByTheTap, Paused}) {
    SCOPED_TRACE(cause);
    SendEvent(EventType::TouchBegan);
    if (cause == Hidden) area.GetObject().SetActive(false);
    if (cause == Paused) Scene::Pause(true);
    auto& closing = area.GetObject().Add<EventTrigger>();
    if (cause == HiddenByTheTap) closing.Up.Add([&] { area.GetObject().SetActive(false); });
    SendEvent(EventType::TouchEnded);
    closing.SetEnabled(false);
    Scene::Pause(false);
    area.GetObject().SetActive(true);
    Step();
    EXPECT_FALSE(handler.IsTaped);
    area.SingleTap = cause == Hidden;  // then the next tap lasts until a finger elsewhere is lifted, too
    SendEvent(EventType::TouchBegan);
    if (area.SingleTap) SendEvent(EventType::TouchBegan, {900, 0}, 2);
    SendEvent(EventType::TouchEnded);
    if (area.SingleTap) SendEvent(EventType::TouchEnded, {900, 0}, 2);
    EXPECT_TRUE(handler.IsTaped);
  }
}

/// Some games have an aim that keys move, while the mouse points elsewhere.
TEST_F(TouchAreaTest, KeysActWhereTheMouseWasMovedLast) {
  struct Case {
    const char* Description;
    Vector2 Mouse;
    bool SteersAfterwards, IsSent;
  };
  const Case cases[] = {{"on it", {60, 40}, false, true},
                        {"keys have steered since", {70, 40}, true, false},
                        {"on something else", {700, 0}, false, false},
                        {"back on it", {-80, 20}, false, true}};
  SendEvent(EventType::MouseMoved, {10, 10}, 0);
  for (auto& [description, mouse, steersAfterwards, isSent] : cases) {
    SCOPED_TRACE(description);
    Set(CoreFrame::UpdateFrameRequest, std::make_shared<Game::UpdateFrameRequest>());
    auto& request = *CoreFrame::UpdateFrameRequest;
    request.CtrlList.resize(size_t(Game::KaCtrl::CtrlCount));
    SendEvent(EventType::MouseMoved, mouse, 0);
    area.AimByMouse();
    if (steersAfterwards) Press(Key::Right);
    area.AimByMouse();
    EXPECT_FALSE(request.NeedUpdatePosition) << "pointing alone is no touch";
    SendEvent(EventType::KeyDown, {}, int64_t(Key::Enter));
    request.CtrlList[size_t(Game::KaCtrl::CtrlMenuEnter)] = true;
    area.AimByMouse();
    EXPECT_EQ(request.NeedUpdatePosition, isSent);
    if (isSent) {
      auto position = AppUtil::UiToNativePosition(mouse.X, mouse.Y);
      EXPECT_EQ(Vector2(request.Position.X, request.Position.Y), Vector2(position.X, position.Y));
    }
    SendEvent(EventType::KeyUp, {}, int64_t(Key::Enter));
  }
}

TEST_F(TouchAreaTest, TouchesAdvanceOrSkipAMessage) {
  std::vector<int> controls;
  static std::vector<int>* pushed;
  pushed = &controls;
  Set(FrameHooks::PushKeyControl, {});
  FrameHooks::PushKeyControl.Set([](int control) { pushed->push_back(control); });
  auto& message = area.GetObject().Add<MessageCommandRequester>();

  constexpr int next = int(Game::KaCtrl::CtrlMessNext), skip = int(Game::KaCtrl::CtrlMessSkip);
  SendEvent(EventType::TouchBegan);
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
  SendEvent(EventType::TouchBegan);
  EXPECT_THROW(camera.OnMove(), std::logic_error);  // called without a pointer event
  SendEvent(EventType::TouchMoved, {190.8f, 108});  // a tenth of the screen each way
  Step(5);
  auto moves = TakeRequests<Game::CameraRequest>();
  ASSERT_EQ(moves.size(), 1);
  EXPECT_TRUE(moves[0].NeedUpdate);
  EXPECT_NEAR(moves[0].X * Screen::Width / 1920, 0.05, 0.001);
  EXPECT_NEAR(moves[0].Y * Screen::Height / 1080, -0.05, 0.001);

  // No event reports the end; it is noticed in the third frame without a touch.
  SendEvent(EventType::TouchEnded, {190.8f, 108});
  Step(1);
  EXPECT_TRUE(TakeRequests<Game::CameraRequest>().empty());
  Step(5);
  moves = TakeRequests<Game::CameraRequest>();
  ASSERT_EQ(moves.size(), 1);
  EXPECT_FALSE(moves[0].NeedUpdate);
}

TEST_F(TouchAreaTest, ADirectionCountsOnceItIsSteady) {
  ArrowPadUpdator pad;
  auto update = [&](IArrowUpdator& updator, Vector2 axis) {
    Step();
    updator.Update(axis);
    return updator.Pos;
  };
  for (int i = 0; i < 3; ++i) EXPECT_EQ(update(pad, {1, 0}), Vector2());
  EXPECT_EQ(update(pad, {1, 0}), Vector2(1, 0));
  EXPECT_EQ(update(pad, {1, 1}), Vector2(1, 1));
  EXPECT_EQ(update(pad, {0.5f, 0}), Vector2());

  ArrowStickUpdator stick;
  EXPECT_EQ(update(stick, {0.6f, 0}), Vector2());
  EXPECT_EQ(update(stick, {0.7f, 0.7f}), Vector2(1, 1));
  EXPECT_EQ(update(stick, {0.98f, -0.17f}), Vector2(1, 0));
  EXPECT_EQ(update(stick, {0, -1}), Vector2(0, -1));
}

TEST_F(TouchAreaTest, ATouchCountsEitherAsShortOrAsLong) {
  int taps = 0, longTaps = 0;
  auto& control = area.GetObject().Add<TouchEventController>();
  control.TouchAction = [&] { ++taps; };
  control.LongTouchAction = [&] { ++longTaps; };
  auto& repeating = area.GetObject().Add<LongTapController>();
  int shortTaps = 0, repeatedTaps = 0;
  repeating.OnTouchEnd();  // before anything has begun
  repeating.Setup([&] { ++shortTaps; }, [&] { ++repeatedTaps; }, true);
  for (double seconds : {0.5, 1.1, 1.5}) {
    SendEvent(EventType::TouchBegan);
    repeating.OnTouchUp();
    Hold(seconds);
    SendEvent(EventType::TouchEnded);
    repeating.OnTouchEnd();
  }
  EXPECT_EQ(taps, 1);
  EXPECT_EQ(longTaps, 2);
  EXPECT_EQ(shortTaps, 1);
  EXPECT_NEAR(repeatedTaps, (0.5 + 0.9) * 60, 6);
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
