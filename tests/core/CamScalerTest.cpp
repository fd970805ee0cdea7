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

  void ExpectReportedSize(int width, int height) {
    Step(2);
    auto reports = TakeRequests<Game::DeviceInfo>();
    ASSERT_EQ(reports.size(), 1u);
    EXPECT_EQ(reports[0].ScreenWidth, width);
    EXPECT_EQ(reports[0].ScreenHeight, height);
  }
};

/// The core draws the message window, and the buttons beside it are ours: both must move when a window is resized.
TEST_F(CamScalerTest, TheCoreIsToldOfEachNewSizeOnce) {
  Device::Resize(1440, 1080);
  ExpectReportedSize(1440, 1080);
}

/// In a window that takes half of a screen, a 4:3 picture lies between bars. The pointer still hits what is seen under
/// it.
TEST_F(CamScalerTest, ATallWindowHasThePictureInItsMiddle) {
  constexpr int width = 960, height = 1050, barHeight = (height - 720) / 2;
  Device::OpenOffscreen(width, height);
  ExpectReportedSize(width, 720);
  auto& image = Add<Image>(Scene::GetRoot(), {-954 + 40, 715 - 40}, {80, 80});  // in the top left corner
  image.Color = {1, 0, 0, 1};
  Step();
  UiTree::Gather();
  Device::Clear();
  UiTree::Draw();
  EXPECT_EQ(Device::ReadScreen().Height, 720);
  Pixels window(width, height);
  glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, window.Bytes.data());
  auto isRed = [&](int x, int fromTop) { return (window.GetColor(x, height - 1 - fromTop) & 0xFFFFFF) == 0xFF; };
  EXPECT_TRUE(isRed(10, barHeight + 10));
  EXPECT_FALSE(isRed(10, barHeight - 10));

  auto press = [](int x, int fromTop) {
    SDL_Event event{};
    event.type = SDL_MOUSEBUTTONDOWN;
    event.button.button = SDL_BUTTON_LEFT;
    event.button.x = x, event.button.y = fromTop;
    HandleSystemEvent(event, 1);
    Scene::Step();
    return Input::Now().TouchCount;
  };
  EXPECT_EQ(press(10, barHeight - 10), 0);
  EXPECT_EQ(press(10, barHeight + 10), 1);
  EXPECT_EQ(&*EventSystem::FindHit(Input::Now().MousePosition), &image.GetObject());
}

}  // namespace Kas
