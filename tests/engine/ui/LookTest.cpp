#include "engine/graphics/GlyphMaker.h"
#include "engine/ui/Controls.h"
#include "engine/ui/UiTree.h"
#include "tests/Picture.h"
#include "tests/SceneTest.h"

namespace Kas {

/// Draws the controls of both titles. The whole pictures are saved, too, so that people can look at them.
class LookTest : public SceneTest {
 protected:
  LookTest() { Device::OpenOffscreen(1920, 1080); }

  Pixels Draw(const std::string& look, const std::string& name) {
    Set(Templates::Look, look);
    auto& screen = Templates::Get(name).Copy(Scene::GetRoot());
    auto picture = Draw();
    screen.Destroy();
    auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "pictures";
    picture.Save(folder / (look + "-" + name.substr(name.rfind('/') + 1) + ".png"));
    return picture;
  }

  static Pixels Draw() {
    for (int i = 0; i < 30; ++i) Scene::Step();
    UiTree::Gather();
    GlyphMaker::WaitForGlyphs();
    Device::Clear();
    UiTree::Draw();
    return Device::ReadScreen();
  }
};

TEST_F(LookTest, ShowsEachStateInItsColours) {
  constexpr int normal = 310, highlighted = 640, pressed = 950, selected = 1280;
  struct Case {
    const char* Look;
    int X, Y;  // from the top left
    uint32_t Color;
  };
  const Case cases[] = {
      {"blue", normal, 150, 0x294C7B},     {"blue", highlighted, 150, 0xF6EEDD}, {"blue", highlighted, 238, 0xB5402B},
      {"blue", pressed, 160, 0xB9D3D8},    {"blue", selected, 150, 0xB5402B},    {"car", normal + 40, 144, 0x1D4F48},
      {"car", highlighted, 144, 0xFFC65A}, {"car", pressed + 10, 148, 0xEE8F63}, {"car", selected, 144, 0xF8F0DA},
  };
  std::map<std::string, Pixels> pictures;
  for (auto look : {"blue", "car"}) pictures[look] = Draw(look, "debug/Controls");
  for (auto& [look, x, y, color] : cases) {
    auto found = pictures[look].GetColor(x, 1079 - y);
    EXPECT_EQ(fmt::format("{:06X}", __builtin_bswap32(found) >> 8), fmt::format("{:06X}", color))
        << look << " at " << x << ", " << y;
  }
}

/// The name keeps to its width, and the seam below it moves down.
TEST_F(LookTest, ALongNameTakesASecondLine) {
  Set(Templates::Look, "blue");
  auto& name = Templates::Get("blue/BookTitle").Copy(Scene::GetRoot());
  constexpr int right = 960 + 768 / 2;
  auto getHeight = [&](const char* text) {
    name.Get<Label>()->Text = text;
    auto picture = Draw();
    for (int y = 0; y < picture.Height; ++y) EXPECT_EQ(picture.GetColor(right + 2, y), picture.GetColor(0, 0));
    return name.Get<Rect>()->GetFullSize().Y;
  };
  float line = getHeight("糸口");
  EXPECT_NEAR(getHeight("だれも見なかった桟橋の灯りのこと"), line + name.Get<Label>()->LineHeight, 15);
}

}  // namespace Kas
