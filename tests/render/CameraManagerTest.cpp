#include "engine/graphics/MeshRenderer.h"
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

TEST_F(CameraManagerTest, TheCoreMovesCamerasAndSplitsTheScreen) {
  auto& manager = *CameraManager::Instance;
  auto& triangle = Scene::GetRoot().AddChild("Triangle");
  triangle.Add<Transform>();
  auto& renderer = triangle.Add<MeshRenderer>();
  renderer.Mesh = std::make_shared<Mesh>();
  renderer.Mesh->Positions = {{-1, 0, 0}, {0, 2, 0}, {1, 0, 0}};
  renderer.Mesh->Indexes = {0, 1, 2};
  renderer.Materials = {std::make_shared<Material>("Plain", Asset<Shader>::Get("Unlit"))};
  using Mode = enum Game::CameraInfo::Mode;
  // From the front, and from the side: in the core's world x runs the other way.
  manager.UpdateCamera({.Mode = Mode::CameraModePos, .CameraList = {0.7f, 0, 10, -50, 0, 0, 0, 0, 0, 10, 0, 0, 1, 0}});
  manager.UpdateCamera(
      {.Mode = Mode::CameraModePos, .CameraList = {0.7f, 50, 10, -50, 0, 0, 0, 0, 0, 10, 0, 0, 1, 0}, .Index = 1});
  EXPECT_THROW(manager.UpdateCamera({.Mode = Mode(7)}), std::runtime_error);
  EXPECT_THROW(manager.UpdateCamera({.Index = 2}), std::exception);
  EXPECT_THROW(manager.UpdateCamera({.Mode = Mode::CameraModePos, .CameraList = std::vector<float>(14, NAN)}),
               std::exception);
  Scene::Step(0.3);
  frame_.CameraDisplaySplit = true;
  frame_.CameraGameScissorLinePosX = 480;
  manager.Set3D({.Disp = true,
                 .AlphaMode = int(Game::CoreBlendMode::BlendAdd),
                 .ColorList = {0, 0, 60, 255, 0, 0, 60, 255, 0, 120, 0, 255, 0, 120, 0, 255}});
  Draw();
  EXPECT_EQ(manager.Camera3D[0]->Viewport, (Rectangle{0, 0, 0.5f, 1}));
  EXPECT_EQ(manager.Camera3D[1]->Viewport, (Rectangle{0.5f, 0, 1, 1}));
  EXPECT_EQ(GetColor(240, 270), 0xFFFFFFFF);
  EXPECT_EQ(GetColor(720, 270), 0xFFFFFFFF);
  EXPECT_TRUE(manager.GetLensflareDepth({.X = 240, .Y = 272}).IsSky);
  EXPECT_FALSE(manager.GetLensflareDepth({.X = 8, .Y = 272}).IsSky);
  EXPECT_FALSE(manager.GetLensflareDepth({.X = -4, .Y = 5000}).IsSky);
  frame_.CameraDisplaySplit = false;
  manager.DrawFrame(frame_);
  EXPECT_EQ(manager.Camera3D[0]->Viewport.Width, 1);
}

TEST_F(CameraManagerTest, RollModeTurnsTheWorldAroundAPoint) {
  auto& manager = *CameraManager::Instance;
  manager.UpdateCamera(
      {.Mode = Game::CameraInfo::Mode::CameraModeRoll, .CameraList = {0.7f, 0, 0, 0, 0, 90, 0, 0, 9, 9, 9, 0, 1, 0}});
  auto transform = manager.GetCamera3d().GetObject().Get<Transform>();
  auto position = transform->GetWorldPosition();
  EXPECT_NEAR(std::abs(position.X), 5, 0.001f);
  EXPECT_NEAR(position.Z, 0, 0.001f);
  auto forward = transform->GetMatrix()[2];  // it still looks at the middle
  EXPECT_NEAR(forward.x * position.X, -5, 0.001f);
}

}  // namespace Kas
