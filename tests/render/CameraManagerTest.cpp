#include "render/CameraManager.h"
#include "tests/render/CorePicture.h"

namespace Kas {

using CameraManagerTest = CorePictureTest;

TEST_F(CameraManagerTest, FadesTintThePictureAndCapturesKeepIt) {
  SetTexture(1, LoadPicture("landing"));
  Add(0, -4, 0, 968, 544, 1);
  Draw();
  uint32_t sky = GetColor(100, 100);
  auto& manager = *SpriteManager::Instance;
  auto size = manager.CreateScreenCapture({.TexNo = 20});
  EXPECT_EQ(size.Width, 967);
  EXPECT_EQ(size.Height, 544);
  CameraManager::Instance->ScreenCapture(20);
  auto addCapture = [&] {
    Add(1, 600, 300, 320, 180, 20).IsScreenShot_ = 1;
    Add(0, -4, 0, 968, 544, 1);
  };
  addCapture();
  Draw();
  for (int shift : {0, 8, 16})  // scaled twice, so nearly the same
    EXPECT_NEAR(int(GetColor(600 + 100 / 3.f, 300 + 100 / 3.f) >> shift & 255), int(sky >> shift & 255), 2);

  CameraManager::Instance->Set2D({.TexNo = -1, .FinalDisp = true, .FinalColor = int(0x80000000)});
  addCapture();
  Draw();
  SavePicture(".Half");
  CameraManager::Instance->Set2D({.TexNo = -1, .FinalDisp = true, .FinalColor = int(0xFF000000)});
  EXPECT_TRUE(CameraManager::Instance->Is2DCameraFadeBlack());
  addCapture();
  Draw();
  EXPECT_EQ(GetColor(100, 100), 0xFF000000);
  CameraManager::Instance->Set2D({.TexNo = -1, .FinalDisp = true, .FinalColor = int(0x60FF8000)});
  addCapture();
  Draw();
}

}  // namespace Kas
