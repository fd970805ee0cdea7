#include "engine/ui/UiSpace.h"
#include "tests/render/CorePicture.h"
#include "ui/CoreWindow.h"

namespace Kas {

/// Pages of the books, through which one sees what the core draws.
class CoreWindowTest : public CorePictureTest {
 protected:
  static constexpr uint32_t red = 0xFF0000FF;

  static Object& Open(const std::string& name) {
    auto& page = Templates::Get("pocketbook/" + name).Copy(Scene::GetRoot());
    page.SetActive(true);
    for (auto& rect : page.GetAllBelow<Rect>())
      if (rect->GetObject().Name == "ListWidget") rect->GetObject().SetActive(false);  // gives way to a leaf
    Scene::IsDrawn = false;
    for (int i = 0; i < 60; ++i) Scene::Step();
    Scene::IsDrawn = true;
    return page;
  }

  /// Where windows are: in the core's screen, and now on ours from the bottom left.
  struct Window {
    Rectangle InCore;
    Vector2 Middle;
  };
  std::vector<Window> FindWindows(const Object& page) {
    std::vector<Window> windows;
    for (auto& window : page.GetAllBelow<CoreWindow>()) {
      if (!window->GetObject().IsActiveInScene()) continue;
      auto& rect = window->GetRect();
      constexpr float scale = 544.f / 1080;
      auto corner = rect.Position;  // of a sheet of 1920 x 1080
      windows.push_back({{(corner.X - 960) * scale + 480, -corner.Y * scale, rect.Size.X * scale, rect.Size.Y * scale},
                         UiSpace::ToScreen(rect.GetWorldCenter())});
    }
    return windows;
  }
};

/// Also where the page folds, and the window with it.
TEST_F(CoreWindowTest, WhatTheCoreDrawsIsSeenThroughThePages) {
  Pixels pixels(8, 8);
  for (size_t i = 0; i < pixels.Bytes.size(); ++i) pixels.Bytes[i] = i % 4 == 0 || i % 4 == 3 ? 255 : 0;
  SetTexture(1, {"red", pixels});
  for (auto [name, count] :
       {std::pair{"PbMap", 1}, {"PbReport", 1}, {"PbRegulation", 2}, {"Ka2PbMap", 1}, {"Ka2PbReport", 1}})
    for (auto [width, height] : {std::pair{1560, 720}, {720, 1560}}) {
      SCOPED_TRACE(fmt::format("{} on {} x {}", name, width, height));
      Device::OpenOffscreen(width, height);
      CamScaler::ResetAspect();
      auto& page = Open(name);
      auto windows = FindWindows(page);
      EXPECT_EQ(windows.size(), size_t(count));
      for (auto& [place, middle] : windows) {
        Add(1, place.X + place.Width / 2 - 10, place.Y + place.Height / 2 - 10, 20, 20, 1);
        Draw();
        EXPECT_EQ(Device::ReadScreen().GetColor(int(middle.X), int(middle.Y)), red);
      }
      page.Destroy();
    }
}

}  // namespace Kas
