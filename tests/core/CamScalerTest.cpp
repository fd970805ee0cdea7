#include "core/CamScaler.h"
#include "engine/platform/Screen.h"
#include "protocol/game/Link.h"
#include "tests/SceneTest.h"

namespace Kas {

/// The core draws the speech window, and the buttons beside it are ours: both must move when a window is resized.
TEST_F(SceneTest, TheCoreHearsOfEachNewSizeOnce) {
  Set(Screen::Width, 1920);
  Set(Screen::Height, 1080);
  Set(CamScaler::CurrentScreenInfo, {});
  Scene::GetRoot().AddChild("CamScaler").Add<CamScaler>();
  Scene::Step(0.1);
  TakeRequests<Game::DeviceInfo>();
  Screen::Width = 1440;
  Scene::Step(0.1);
  auto told = TakeRequests<Game::DeviceInfo>();
  ASSERT_EQ(told.size(), 1u);
  EXPECT_EQ(told[0].ScreenWidth, 1440);
  EXPECT_EQ(told[0].ScreenHeight, 1080);
  EXPECT_FALSE(told[0].IsUpright);
  Screen::Width = 960;  // half of a screen
  Scene::Step(0.1);
  told = TakeRequests<Game::DeviceInfo>();
  ASSERT_EQ(told.size(), 1u);
  EXPECT_EQ(told[0].ScreenWidth, 1080);
  EXPECT_EQ(told[0].ScreenHeight, 960);
  EXPECT_TRUE(told[0].IsUpright);
}

}  // namespace Kas
