#include <GLES3/gl3.h>
#include <SDL.h>

#include "core/CamScaler.h"
#include "engine/platform/SystemEvents.h"
#include "engine/ui/Image.h"
#include "engine/ui/UiTree.h"
#include "protocol/game/Link.h"
#include "tests/engine/ui/UiTest.h"

namespace Kas {

class CamScalerTest : public UiTest {
 protected:
  CamScalerTest() {
    Device::OpenOffscreen(1920, 1080);
    Set(CamScaler::CurrentScreenInfo, {});
    Scene::GetRoot().AddChild("CamScaler").Add<CamScaler>();
    Step();
    TakeRequests<Game::DeviceInfo>();
  }

  void ExpectTold(int width, int height) {
    Step(2);
    auto told = TakeRequests<Game::DeviceInfo>();
    ASSERT_EQ(told.size(), 1u);
    EXPECT_EQ(told[0].ScreenWidth, width);
    EXPECT_EQ(told[0].ScreenHeight, height);
  }
};

/// The core draws the speech window, and the buttons beside it are ours: both must move when a window is resized.
TEST_F(CamScalerTest, TheCoreHearsOfEachNewSizeOnce) {
  Device::Resize(1440, 1080);
  ExpectTold(1440, 1080);
}

/// In half of a screen, a picture of 4:3 lies between bars. Whoever points at what is seen there meets it.
TEST_F(CamScalerTest, AHighWindowHasThePictureInItsMiddle) {
  constexpr int width = 960, height = 1050, bar = (height - 720) / 2;
  Device::OpenOffscreen(width, height);
  ExpectTold(width, 720);
  auto& thing = Add<Image>(Scene::GetRoot(), {-954 + 40, 715 - 40}, {80, 80});  // in the upper left corner
  thing.Color = {1, 0, 0, 1};
  Step();
  UiTree::Gather();
  Device::Clear();
  UiTree::Draw();
  EXPECT_EQ(Device::ReadScreen().Height, 720);
  Pixels window(width, height);
  glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, window.Bytes.data());
  auto isRed = [&](int x, int fromTop) { return (window.GetColor(x, height - 1 - fromTop) & 0xFFFFFF) == 0xFF; };
  EXPECT_TRUE(isRed(10, bar + 10));
  EXPECT_FALSE(isRed(10, bar - 10));

  auto press = [](int x, int fromTop) {
    SDL_Event event{};
    event.type = SDL_MOUSEBUTTONDOWN;
    event.button.button = SDL_BUTTON_LEFT;
    event.button.x = x, event.button.y = fromTop;
    TakeSystemEvent(event, 1);
    Scene::Step();
    return Input::Now().TouchCount;
  };
  EXPECT_EQ(press(10, bar - 10), 0);
  EXPECT_EQ(press(10, bar + 10), 1);
  EXPECT_EQ(&*EventSystem::FindHit(Input::Now().MousePosition), &thing.GetObject());
}

}  // namespace Kas
