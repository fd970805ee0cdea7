#include "input/Joystick.h"
#include "tests/engine/ui/UiTest.h"

namespace Kas {

class JoystickTest : public UiTest {
 protected:
  template <class T>
  T& MakeStick() {
    auto& stick = Add<T>(Scene::GetRoot(), {}, {800, 800});
    auto addPart = [&](float size) -> Rect& {
      auto& rect = stick.GetObject().AddChild("Part").template Add<Rect>();
      rect.Size = {size, size};
      return rect;
    };
    stick.Background = addPart(200);
    stick.Handle = addPart(50);
    if constexpr (requires { stick.Frame; }) {
      stick.Frame = addPart(300);
      stick.Stick = addPart(50);
    }
    return stick;
  }
};

TEST_F(JoystickTest, FollowsTheFingerUpToItsRim) {
  auto& stick = MakeStick<FixedJoystick>();
  stick.DeadZone = 0.2f;
  struct Case {
    Vector2 Finger, Value;
  };
  const Case cases[] = {{{50, 0}, {0.5f, 0}}, {{0, 300}, {0, 1}}, {{-20, 0}, {0, 0}}, {{-21, 0}, {-0.21f, 0}}};
  SendEvent(EventType::TouchBegan, {200, 200});
  for (auto& [finger, value] : cases) {
    SendEvent(EventType::TouchMoved, finger);
    EXPECT_NEAR(stick.GetHorizontal(), value.X, 1e-4);
    EXPECT_NEAR(stick.GetVertical(), value.Y, 1e-4);
    EXPECT_NEAR(stick.Handle->Position.X, value.X * 100, 1e-2);
  }
  stick.SnapX = stick.SnapY = true;
  for (auto& [finger, value] : {Case{{34, 94}, {0, 1}}, {{-70, 70}, {-1, 1}}, {{98, 17}, {1, 0}}}) {
    SendEvent(EventType::TouchMoved, finger);
    EXPECT_EQ(stick.GetDirection(), value);
  }
  EXPECT_TRUE(stick.IsDragged());
  SendEvent(EventType::TouchEnded, {90, 0});
  EXPECT_FALSE(stick.IsDragged());
  EXPECT_EQ(stick.GetDirection(), Vector2());

  SendEvent(EventType::TouchBegan, {90, 0});
  EventSystem::SetEnabled(false);  // a page opens meanwhile
  EXPECT_FALSE(stick.IsDragged());
  EventSystem::SetEnabled(true);
}

TEST_F(JoystickTest, AppearsWhereAFingerRests) {
  auto& stick = MakeStick<FloatingJoystick>();
  Step();
  SendEvent(EventType::TouchBegan, {100, 50});
  Step(3);
  SendEvent(EventType::TouchEnded, {100, 50});
  Step(10);
  EXPECT_FALSE(stick.IsVisible());

  SendEvent(EventType::TouchBegan, {100, 50});
  Step(9);
  EXPECT_TRUE(stick.IsVisible());
  EXPECT_EQ(stick.Frame->GetWorldPosition(), Vector2(100, 50));
  EXPECT_EQ(stick.GetDirection(), Vector2());
  SendEvent(EventType::TouchMoved, {112.5f, 50});
  EXPECT_NEAR(stick.GetHorizontal(), 0.5, 1e-4);  // a quarter of the radius already counts as the whole way
  EXPECT_NEAR(stick.Stick->Position.X, 75, 1e-2);
  SendEvent(EventType::TouchEnded, {112.5f, 50});
  EXPECT_FALSE(stick.IsVisible());
}

}  // namespace Kas
