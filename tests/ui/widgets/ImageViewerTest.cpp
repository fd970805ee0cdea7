#include "tests/engine/ui/UiTest.h"
#include "ui/widgets/ImageViewer.h"

namespace Kas {

TEST_F(UiTest, APictureIsDraggedAndPinched) {
  auto& area = Add<TouchArea>(Scene::GetRoot(), {}, {1900, 1000});
  area.MultiTapEnabled = true;
  auto& viewer = area.GetObject().Add<ImageViewer>();
  viewer.touchArea = area;
  auto& picture = area.GetObject().AddChild("Picture").Add<Image>();
  picture.IsTarget = false;
  auto& rect = picture.GetObject().Add<Rect>();
  viewer.ImageFullSize = picture;
  auto& button = area.GetObject().AddChild("Button");
  viewer.Buttons = {button};
  int touches = 0, waits = 0;
  viewer.SetTouchStartAction([&] { ++touches; });
  viewer.SetTouchEndWaitAction([&] { ++waits; }, 0.5);
  viewer.SetSprite(None);
  viewer.ResetDefault(false);

  SendEvent(EventType::TouchBegan, {0, 0}, 1);
  SendEvent(EventType::TouchMoved, {100, 50}, 1);
  EXPECT_EQ(rect.Position, Vector2(100, 50));
  SendEvent(EventType::TouchMoved, {200, -501}, 1);
  EXPECT_EQ(rect.Position, Vector2(200, 50));  // no further down, but to the side

  SendEvent(EventType::TouchMoved, {200, 0}, 1);
  SendEvent(EventType::TouchBegan, {300, 0}, 2);
  Step();
  SendEvent(EventType::TouchMoved, {315, 0}, 2);
  EXPECT_FLOAT_EQ(rect.Scale.X, 1.15f);
  SendEvent(EventType::TouchMoved, {900, 0}, 2);  // too far for one frame
  EXPECT_FLOAT_EQ(rect.Scale.X, 1.15f);
  SendEvent(EventType::TouchEnded, {900, 0}, 2);
  Step();
  auto position = rect.Position;
  SendEvent(EventType::TouchMoved, {210, 0}, 1);
  EXPECT_EQ(rect.Position, position + Vector2(10, 0));  // the other finger drags the picture on from where it is
  SendEvent(EventType::TouchEnded, {210, 0}, 1);
  EXPECT_EQ(touches, 1);

  Step();
  position = rect.Position;
  SendEvent(EventType::TouchBegan, {-300, 0}, 1);
  SendEvent(EventType::TouchMoved, {-290, 0}, 1);
  EXPECT_EQ(rect.Position, position + Vector2(10, 0)) << "the next drag begins at the picture's current position";
  SendEvent(EventType::TouchEnded, {-290, 0}, 1);

  EXPECT_EQ(touches, 2);
  EXPECT_EQ(waits, 0);
  EXPECT_TRUE(button.IsActive());
  Step(40);
  EXPECT_GT(waits, 0);
  EXPECT_FALSE(button.IsActive());
  viewer.ResetDefault(false);  // as the next picture does
  EXPECT_EQ(rect.Position, Vector2());
  EXPECT_TRUE(button.IsActive());
}

/// Moving the mouse shows the buttons, and keeps them there until it has reached a button.
TEST_F(UiTest, ALargePicturesButtonsWaitForTheMouse) {
  auto& area = Add<TouchArea>(Scene::GetRoot(), {}, {1900, 1000});
  auto& viewer = area.GetObject().Add<ImageViewer>();
  viewer.touchArea = area;
  viewer.ImageFullSize = Add<Image>(area.GetObject(), {}, {600, 400});
  auto& button = Add<Image>(area.GetObject(), {800, 400}, {100, 100}).GetObject();
  viewer.Buttons = {button};
  bool isWayBackSeen = true;
  viewer.SetTouchStartAction([&] { isWayBackSeen = true; });
  viewer.SetTouchEndWaitAction([&] { isWayBackSeen = false; }, 0.5);
  viewer.ResetDefault(false);

  struct Case {
    const char* Description;
    Vector2 Mouse;
    int Frames;
    bool IsSeen;
  };
  const Case cases[] = {
      {"nobody there", {0, 0}, 40, false},     {"it sets off", {300, 100}, 20, true},
      {"on its way", {600, 300}, 20, true},    {"it rests on a button", {800, 400}, 90, true},
      {"it has left it", {0, 100}, 40, false},
  };
  for (auto& [description, mouse, frames, isSeen] : cases) {
    SCOPED_TRACE(description);
    SendEvent(EventType::MouseMoved, mouse);
    Step(frames);
    EXPECT_EQ(button.IsActive(), isSeen);
    EXPECT_EQ(isWayBackSeen, isSeen);
  }
}

}  // namespace Kas
