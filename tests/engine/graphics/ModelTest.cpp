#include <set>

#include "engine/animation/ClipPlayer.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/WireframeMesh.h"
#include "tests/Picture.h"
#include "tests/SceneTest.h"

namespace Kas {

static MeshData MakeTriangle() {
  MeshData mesh;
  mesh.Positions = {{-0.5f, 0, 0}, {0, 1, 0}, {0.5f, 0, 0}};
  mesh.Indexes = {0, 1, 2};
  return mesh;
}

TEST(MeshFileTest, ReadsWhatItWroteAndRefusesDamagedFiles) {
  auto mesh = MakeTriangle();
  mesh.Colors = {1, 2, 3};
  mesh.Joints = {0, 1, 0x0100};
  mesh.Weights = {255, 255, 255};
  mesh.Bones.resize(2, {glm::mat4(1)});
  mesh.Parts = {{0, 3}};
  auto file = mesh.Write();
  auto read = MeshData::Read(file);
  EXPECT_EQ(read.Write(), file);
  EXPECT_EQ(read.Positions, mesh.Positions);
  EXPECT_EQ(read.GetBounds(1).Center, Vector3(0, 1, 0));

  for (size_t size = 0; size < file.size(); ++size) EXPECT_ANY_THROW(MeshData::Read({file.data(), size})) << size;
  auto damage = [&](auto change) {
    auto damaged = mesh;
    change(damaged);
    return damaged.Write();
  };
  EXPECT_ANY_THROW(MeshData::Read(damage([](auto& data) { data.Indexes[1] = 3; })));
  EXPECT_ANY_THROW(MeshData::Read(damage([](auto& data) { data.Parts[0] = {2, 2}; })));
  EXPECT_ANY_THROW(MeshData::Read(damage([](auto& data) { data.Joints[2] = 2; })));
  EXPECT_ANY_THROW(MeshData::Read(damage([](auto& data) { data.Positions[0].Y = NAN; })));
  EXPECT_ANY_THROW(MeshData::Read(damage([](auto& data) { data.Bones.resize(129, {glm::mat4(1)}); })));
}

/// A camera that looks along z at what is added; a unit is 27 pixels of the small screen.
class ModelTest : public SceneTest {
 protected:
  ModelTest() {
    Device::OpenOffscreen(480, 272);
    Scene::IsDrawn = true;
    auto& object = Scene::GetRoot().AddChild("Camera");
    object.Add<Transform>().Position = {0, 0, -5};
    camera_ = object.Add<Camera>();
    camera_->Layers = {Layer::Default};
    camera_->IsOrthographic = true;
  }
  ~ModelTest() override {
    Scene::IsDrawn = false;
    SavePicture();
  }

  MeshRenderer& Add(Object& object, MeshData data, const Color& color, DrawQueue queue = DrawQueue::Solid) {
    auto& renderer = object.Add<MeshRenderer>();
    renderer.Mesh = std::make_shared<Mesh>(std::move(data));
    renderer.Materials = {std::make_shared<Material>("Triangle", Asset<Shader>::Get("Model"))};
    renderer.Materials[0]->SetColor(color);
    renderer.Materials[0]->Queue = queue;
    return renderer;
  }
  MeshRenderer& AddTriangle(Vector3 position, const Color& color, DrawQueue queue = DrawQueue::Solid) {
    auto& object = Scene::GetRoot().AddChild("Triangle");
    object.Add<Transform>().Position = position;
    return Add(object, MakeTriangle(), color, queue);
  }
  static uint32_t GetColor(float x, float y) {
    return Device::ReadScreen().GetColor(int(240 + x * 27.2f), int(136 + y * 27.2f)) & 0xFFFFFF;
  }

  static void ExpectColor(int expected, uint32_t actual) {
    for (int shift : {0, 8, 16}) EXPECT_NEAR(int(actual >> shift & 255), expected >> shift & 255, 1);
  }

  Ref<Camera> camera_;
};

TEST_F(ModelTest, SeeThroughMeshesAreDrawnAfterSolidOnes) {
  AddTriangle({0, 0, 0}, {0, 1, 0, 0.5f}, DrawQueue::SeeThrough).SortingOrder = -10;
  AddTriangle({0, 0, 2}, {1, 0, 0, 1});
  AddTriangle({0, 0, 3}, {0, 0, 1, 0.5f}, DrawQueue::SeeThrough);
  Scene::Step();
  ExpectColor(0x008080, GetColor(0, 0.3f));  // green over red, and nothing of the blue behind
}

TEST_F(ModelTest, SquaresCanBeShownAsLines) {
  EXPECT_EQ(WireframeMesh::MakeIndices({0, 1, 2, 2, 3, 0, 7}),
            std::vector<uint16_t>({0, 1, 0, 2, 0, 0, 1, 2, 2, 0, 3, 0, 0, 0}));
  MeshData square;
  square.Positions = {{-1, -1, 0}, {-1, 1, 0}, {1, 1, 0}, {1, -1, 0}};
  square.Indexes = {0, 1, 2, 2, 3, 0};
  auto& object = Scene::GetRoot().AddChild("Square");
  object.Add<Transform>();
  Add(object, square, White);
  Scene::Step();
  EXPECT_EQ(GetColor(-0.5f, 0.5f), 0xFFFFFFu);
  object.Add<WireframeMesh>();
  Scene::Step();
  EXPECT_EQ(GetColor(-0.5f, 0.5f), 0u);
  EXPECT_EQ(GetColor(0, 0), 0xFFFFFFu);
}

TEST_F(ModelTest, MeshesOutOfViewAreNotDrawn) {
  auto& renderer = AddTriangle({0, 0, 0}, White);
  auto& transform = *renderer.GetObject().Get<Transform>();
  for (auto [position, isSeen] : std::initializer_list<std::pair<Vector3, bool>>{{{0, 0, 0}, true},
                                                                                 {{9, 0, 0}, true},
                                                                                 {{9.5f, 0, 0}, false},
                                                                                 {{0, -5.9f, 0}, true},
                                                                                 {{0, -6.1f, 0}, false},
                                                                                 {{0, 0, -6}, false}}) {
    transform.Position = position;
    Scene::Step();
    EXPECT_EQ(camera_->HasDrawn(), isSeen) << position.X << " " << position.Y;
  }
}

TEST_F(ModelTest, BonesMoveTheMeshAndItsBounds) {
  auto data = MakeTriangle();
  data.Joints = {0, 1, 0};
  data.Weights = {255, 255, 255};
  data.Bones.resize(2, {glm::mat4(1)});
  auto& model = Scene::GetRoot().AddChild("Model");
  auto& renderer = Add(model, data, White);
  auto& low = model.AddChild("Low").Add<Transform>();
  auto& high = low.GetObject().AddChild("High").Add<Transform>();
  renderer.Bones = {low, high};
  Scene::Step();
  EXPECT_EQ(GetColor(0, 1.5f), 0u);
  high.Position = {0, 2, 0};  // pulls the tip up
  Scene::Step();
  EXPECT_EQ(GetColor(0, 1.5f), 0xFFFFFFu);
  low.Position = {4, 0, 0};  // the whole shape follows
  Scene::Step();
  EXPECT_EQ(GetColor(4, 1.5f), 0xFFFFFFu);
  EXPECT_EQ(GetColor(0, 0.5f), 0u);
  low.Position = {40, 0, 0};
  Scene::Step();
  EXPECT_FALSE(camera_->HasDrawn());
}

TEST_F(ModelTest, ThePickPictureIsFlatAndDrawnOnDemand) {
  auto& near = AddTriangle({0, 0, 0}, White, DrawQueue::SeeThrough);
  near.Mesh->Colors.assign(3, 0x40FFFFFF);
  near.Mesh->MarkDirty();
  auto& far = AddTriangle({0, 0, 2}, {0, 1, 0, 0}, DrawQueue::SeeThrough);
  near.Materials[0]->Set("_OffColor", Color{0, 0, 1, 1});
  far.Materials[0]->Set("_OffColor", Color{1, 0, 0, 1});
  camera_->SetEnabled(false);
  camera_->Target = std::make_shared<RenderTarget>("pick", 60, 34, true);
  Scene::Step();
  EXPECT_EQ(camera_->Target->Read(30, 18, 1, 1).GetColor(0, 0), 0xFF000000u);
  Material::SetGlobal("_ColorMap", 1.f);
  camera_->Draw();
  Material::SetGlobal("_ColorMap", 0.f);
  EXPECT_EQ(camera_->Target->Read(30, 18, 1, 1).GetColor(0, 0), 0xFF0000FFu)
      << "a model that the core has faded out can be touched, but not a beam of light";
}

TEST_F(ModelTest, SmoothEdgesBlendWithTheCameraBelow) {
  camera_->Clear = Clearing::Depth;
  camera_->IsSmooth = true;
  camera_->Order = 1;
  auto& below = Scene::GetRoot().AddChild("Below").Add<Camera>();
  below.Background = {0, 0, 1, 1};
  AddTriangle({0, 0, 0}, {1, 0, 0, 0.5f}, DrawQueue::SeeThrough);
  Scene::Step();
  EXPECT_EQ(GetColor(3, 0.3f), 0xFF0000u);
  ExpectColor(0x800080, GetColor(0, 0.3f));
  auto screen = Device::ReadScreen();
  std::set<uint32_t> shades;
  for (int x = 220; x < 260; ++x) shades.insert(screen.GetColor(x, 145));
  EXPECT_GT(shades.size(), 2u) << "the edge has shades between the two colours";
}

/// A material without a value uses the shader's default, whatever another material has set in the same program.
TEST_F(ModelTest, MaterialsDontShareValues) {
  AddTriangle({-2, 0, 0}, White).Materials[0]->Set("_AdditiveColor", Color{1, 1, 1, 1});
  AddTriangle({2, 0, 1}, {0, 1, 0, 1});
  Scene::Step();
  EXPECT_EQ(GetColor(2, 0.3f), 0x00FF00u);
}

TEST_F(ModelTest, TransformsFollowAllTheirAncestors) {
  auto& top = Scene::GetRoot().AddChild("Top").Add<Transform>();
  auto& low = top.GetObject().AddChild("Between").AddChild("Low").Add<Transform>();
  low.Position = {1, 0, 0};
  EXPECT_EQ(low.GetWorldPosition(), Vector3(1, 0, 0));
  top.Scale = {2, 2, 2};
  EXPECT_EQ(low.GetWorldPosition(), Vector3(2, 0, 0));
  auto& other = Scene::GetRoot().AddChild("Other").Add<Transform>();
  other.Position = {0, 5, 0};
  low.GetObject().SetParent(other.GetObject());
  EXPECT_EQ(low.GetWorldPosition(), Vector3(1, 5, 0));
}

TEST_F(ModelTest, ClipsTurnTheShortWay) {
  auto& transform = Scene::GetRoot().AddChild("Model").Add<Transform>();
  ClipPlayer player;
  player.Play(transform, Asset<Clip>::Get("Face").GetShared());
  player.Advance(0.5);
  EXPECT_NEAR(transform.GetMatrix()[2].z, -1, 0.001);
}

}  // namespace Kas
