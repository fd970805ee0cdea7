#include "tests/engine/ui/UiTest.h"

namespace Kas {

class RectTest : public UiTest {};

TEST_F(RectTest, FollowsItsParent) {
  auto& parent = Add<Rect>(Scene::GetRoot(), {100, 50}, {400, 200});
  auto& rect = Add<Rect>(parent.GetObject(), {}, {});
  struct Case {
    const char* Description;
    Vector2 AnchorMin, AnchorMax, Pivot, Position, Size;
    Vector2 Center, FullSize;  // in the UI's space
  };
  const Case cases[] = {
      {"in the middle", {0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, {10, 0}, {40, 20}, {110, 50}, {40, 20}},
      {"in the upper left corner", {0, 1}, {0, 1}, {0, 1}, {10, -10}, {40, 20}, {-70, 130}, {40, 20}},
      {"filling it but for a margin", {0, 0}, {1, 1}, {0.5f, 0.5f}, {0, 0}, {-20, -20}, {100, 50}, {380, 180}},
      {"along the top", {0, 1}, {1, 1}, {0.5f, 1}, {0, 0}, {0, 30}, {100, 135}, {400, 30}},
  };
  for (auto& each : cases) {
    SCOPED_TRACE(each.Description);
    rect.AnchorMin = each.AnchorMin;
    rect.AnchorMax = each.AnchorMax;
    rect.Pivot = each.Pivot;
    rect.Position = each.Position;
    rect.Size = each.Size;
    EXPECT_EQ(rect.GetWorldCenter(), each.Center);
    EXPECT_EQ(rect.GetFullSize(), each.FullSize);
    rect.SetWorldPosition({-30, 40});
    EXPECT_EQ(rect.GetWorldPosition(), (Vector2{-30, 40}));
    rect.SetFullWidth(77);
    EXPECT_EQ(rect.GetFullSize(), (Vector2{77, each.FullSize.Y}));
  }
  parent.Scale = {2, 2};
  parent.Rotation = 90;
  rect.AnchorMin = rect.AnchorMax = rect.Pivot = {0.5f, 0.5f};
  rect.Position = {10, 0};
  EXPECT_NEAR(rect.GetWorldPosition().X, 100, 0.01f);
  EXPECT_NEAR(rect.GetWorldPosition().Y, 70, 0.01f);
}

TEST_F(RectTest, TheWholeDesignFitsOnEveryScreen) {
  struct Case {
    int Width, Height;
    Vector2 Size;
  };
  const Case cases[] = {
      {1920, 1080, {1920, 1080}}, {1280, 720, {1920, 1080}}, {2340, 1080, {2340, 1080}}, {1024, 768, {1908, 1431}}};
  for (auto& [width, height, size] : cases) {
    Device::Resize(width, height);
    EXPECT_NEAR(UiSpace::GetScreenSize().X, size.X, 0.5f);
    EXPECT_NEAR(UiSpace::GetScreenSize().Y, size.Y, 0.5f);
    EXPECT_NEAR(UiSpace::FromScreen({float(width) / 2, 0}).X, 0, 0.01f);
  }
}

TEST_F(RectTest, LayoutsPlaceTheirChildren) {
  auto& group = Add<Layout>(Scene::GetRoot(), {0, 0}, {300, 200});
  std::vector<Rect*> items;
  for (int i = 0; i < 4; ++i) items.push_back(&Add<Rect>(group.GetObject(), {}, {60, 40}));
  auto getCenter = [&](size_t index) { return items[index]->GetWorldCenter(); };
  group.Gap = 10;
  group.Margin = {5, 5};
  Scene::Step();
  EXPECT_EQ(getCenter(0), (Vector2{-115, 75}));
  EXPECT_EQ(getCenter(3), (Vector2{-115, -75}));

  items[1]->GetObject().SetActive(false);
  group.Type = LayoutType::Row;
  group.Align = {0.5f, 0.5f};
  Scene::Step();
  EXPECT_EQ(getCenter(0), (Vector2{-70, 0}));
  EXPECT_EQ(getCenter(3), (Vector2{70, 0}));

  group.Type = LayoutType::Grid;
  group.Columns = 2;
  group.Cell = {100, 50};
  group.FitsWidth = group.FitsHeight = true;
  Scene::Step();
  EXPECT_EQ(group.GetRect().GetFullSize(), (Vector2{220, 120}));
  EXPECT_EQ(getCenter(2), (Vector2{55, 30}));
  EXPECT_EQ(getCenter(3), (Vector2{-55, -30}));
}

TEST_F(RectTest, ANewSpriteAtTheSameAddressIsNoticed) {
  auto& image = Add<Image>(Scene::GetRoot(), {}, {40, 40});
  for (int i = 0; i < 3; ++i) {
    image.Sprite = None;
    image.Sprite = std::make_shared<const Sprite>();
    EXPECT_TRUE(image.CheckForChange());
    EXPECT_FALSE(image.CheckForChange());
  }
}

}  // namespace Kas
