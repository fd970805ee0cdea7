#include "core/FrameHooks.h"
#include "input/ArrowUpdators.h"
#include "input/CommandRequesters.h"
#include "input/TouchAreaHandler.h"
#include "tests/engine/ui/UiTest.h"

namespace Kas {

class TouchAreaTest : public UiTest {
 protected:
  TouchArea& area = Add<TouchArea>(Scene::GetRoot(), {}, {400, 400});
  TouchAreaHandler& handler = area.GetObject().Add<TouchAreaHandler>();

  void Hold(double seconds) { Step(int(seconds * 60 + 0.5)); }
};

TEST_F(TouchAreaTest, TellsATapFromALongOneAndADrag) {
  struct Case {
    const char* What;
    double Seconds;
    Vector2 Way;
    bool IsTap;
  };
  const Case cases[] = {{"short", 0.1, {}, true}, {"long", 0.3, {}, false}, {"moved", 0.1, {60, 0}, false}};
  for (auto& [what, seconds, way, isTap] : cases) {
    SCOPED_TRACE(what);
    Happen(Happening::TouchBegan, {10, 20});
    EXPECT_TRUE(handler.IsPushed);
    EXPECT_EQ(area.StartPosition, Vector2(10, 20));
    if (way != Vector2()) Happen(Happening::TouchMoved, Vector2{10, 20} + way);
    Hold(seconds);
    EXPECT_FALSE(handler.IsPushed);
    EXPECT_EQ(handler.IsLongTapping(), seconds > 0.2);
    EXPECT_EQ(area.DragDelta, way);
    Happen(Happening::TouchEnded, Vector2{10, 20} + way);
    EXPECT_EQ(handler.IsTaped, isTap);
    EXPECT_EQ(area.FlickDelta, way);
    Step();
    EXPECT_FALSE(handler.IsTaped);
    EXPECT_EQ(area.TouchCount, 0);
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
}

TEST_F(TouchAreaTest, AMessageIsReadOnOrSkipped) {
  std::vector<int> controls;
  static std::vector<int>* pushed;
  pushed = &controls;
  Set(FrameHooks::PushKeyControl, {});
  FrameHooks::PushKeyControl.Set([](int control) { pushed->push_back(control); });
  auto& message = area.GetObject().Add<MessageCommandRequester>();

  constexpr int next = 28, skip = 29;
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

}  // namespace Kas
