#include "engine/Log.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/scene/Scene.h"
#include "tests/Picture.h"

namespace Kas {

class CameraTest : public PictureTest {
 protected:
  ~CameraTest() override {
    Scene::Clear();
    for (auto& line : Log::Lines) ADD_FAILURE() << line;
    Log::Lines.clear();
  }

  Camera& AddCamera() {
    auto& object = Scene::GetRoot().AddChild("Camera");
    object.Add<Transform>();
    auto& camera = object.Add<Camera>();
    camera.Layers = {Layer::Default};
    return camera;
  }

  /// Adds a triangle that points up, one unit high and wide. The middle of its bottom edge is at the given position.
  MeshRenderer& AddTriangle(Vector3 position, const Color& color) {
    auto& object = Scene::GetRoot().AddChild("Triangle");
    object.Add<Transform>().Position = position;
    auto& renderer = object.Add<MeshRenderer>();
    renderer.Mesh = std::make_shared<Mesh>();
    renderer.Mesh->Positions = {{-0.5f, 0, 0}, {0, 1, 0}, {0.5f, 0, 0}};
    renderer.Mesh->Indexes = {0, 1, 2};
    renderer.Materials = {std::make_shared<Material>("Triangle", Asset<Shader>::Get("Unlit"))};
    renderer.Materials[0]->SetColor(color);
    return renderer;
  }
};

TEST_F(CameraTest, SeesTheWorldLeftHandedAndInOrder) {
  auto& camera = AddCamera();
  auto& transform = *camera.GetObject().Get<Transform>();
  transform.Position = {10, 0, -5};
  transform.LookAt({10, 0, 0}, {0, 1, 0});
  AddTriangle({11, 0, 0}, {1, 0, 0, 1});
  AddTriangle({10, 0, 1}, {0, 0, 1, 1});
  AddTriangle({10, 0, 0}, {0, 1, 0, 1});
  AddTriangle({10, 0, 2}, {1, 1, 1, 1}).Layer = Layer::OffscreenOnly;
  Scene::Step();
  EXPECT_EQ(GetColor(240, 150), 0xFF00FF00);  // the nearer triangle covers the farther one
  EXPECT_EQ(GetColor(287, 150), 0xFF0000FF);  // x grows to the right
  EXPECT_EQ(GetColor(240, 120), 0xFF000000);  // y grows upwards
}

TEST_F(CameraTest, OnlyTheRendererThatFailsIsLeftOut) {
  auto& transform = *AddCamera().GetObject().Get<Transform>();
  transform.Position = {0, 0, -5};
  auto& broken = AddTriangle({0, 0, -1}, {1, 0, 0, 1});
  auto meshWithBones = broken.Mesh->Copy();
  meshWithBones.Joints.assign(3, 0);
  meshWithBones.Weights.assign(3, 255);
  meshWithBones.Bones.push_back({glm::mat4(1)});
  broken.Mesh = std::make_shared<Mesh>(std::move(meshWithBones));
  broken.Bones = {None};
  AddTriangle({0, 0, 0}, {0, 1, 0, 1});
  Scene::Step();
  EXPECT_EQ(GetColor(240, 150), 0xFF00FF00);
  EXPECT_EQ(std::exchange(Log::Lines, {}).size(), 1u);
}

TEST_F(CameraTest, PointsOfTheScreenAndOfTheWorldAgree) {
  auto& camera = AddCamera();
  auto& transform = *camera.GetObject().Get<Transform>();
  transform.Position = {3, 2, -7};
  transform.LookAt({0, 1, 4}, {0.1f, 1, 0});
  for (bool isOrthographic : {false, true}) {
    camera.IsOrthographic = isOrthographic;
    auto world = camera.ScreenToWorld({100, 50, 6});
    auto seen = camera.GetProjection() * camera.GetView() * glm::vec4(ToGlm(world), 1);
    EXPECT_NEAR((seen.x / seen.w + 1) / 2 * 480, 100, 0.1);
    EXPECT_NEAR((seen.y / seen.w + 1) / 2 * 272, 50, 0.1);
  }
}

TEST_F(CameraTest, AViewportKeepsTheRestOfThePicture) {
  auto& left = AddCamera();
  left.Background = {1, 0, 0, 1};
  auto& right = AddCamera();
  right.Background = {0, 0, 1, 1};
  right.Viewport = {0.75f, 0, 1, 1};  // reaches beyond the screen
  Scene::Step();
  EXPECT_EQ(GetColor(350, 100), 0xFF0000FF);
  EXPECT_EQ(GetColor(370, 100), 0xFFFF0000);
}

TEST_F(CameraTest, AngleConversionsRestoreEachRotation) {
  auto& transform = Scene::GetRoot().AddChild("Turned").Add<Transform>();
  for (Vector3 angles : {Vector3{10, 20, 30}, {-80, 170, -100}, {90, 40, 0}, {0, 0, 179}}) {
    transform.Rotation = Quaternion::FromDegrees(angles);
    glm::mat3 axes(transform.GetMatrix());
    transform.SetWorldRotation(axes);
    glm::mat3 restored(transform.GetMatrix());
    for (int i = 0; i < 3; ++i) EXPECT_LT(glm::distance(axes[i], restored[i]), 0.001f) << angles.X;
  }
}

}  // namespace Kas
