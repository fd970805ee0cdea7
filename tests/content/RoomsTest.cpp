#include <fmt/format.h>

#include <numeric>
#include <sstream>

#include "content/PkgObjectData.h"
#include "engine/animation/ClipAnimation.h"
#include "engine/assets/BundleLoader.h"
#include "engine/assets/PackFileSystem.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/MeshRenderer.h"
#include "tests/Picture.h"
#include "tests/SceneTest.h"

namespace Kas {

/// The rooms as the game gets them: from the packs, with the core's list for each room.
class RoomsTest : public SceneTest {
 protected:
  RoomsTest() {
    Device::OpenOffscreen(960, 540);
    Scene::IsDrawn = true;
    auto& object = Scene::GetRoot().AddChild("Camera");
    object.Add<Transform>();
    camera_ = object.Add<Camera>();
    camera_->Layers = {Layer::Default};
    camera_->Near = 0.1f;
    camera_->IsSmooth = true;
  }
  ~RoomsTest() override {
    Scene::IsDrawn = false;
    if (room_) room_->Destroy();
  }

  static FileRange Find(const std::string& title, const std::string& path) {
    auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "packs" / title;
    for (auto& file : std::filesystem::directory_iterator(folder))
      if (auto range = PackFileSystem(file.path()).GetRange(path)) return *range;
    throw std::runtime_error(path + " is in no pack");
  }

  void Load(const std::string& title, const std::string& room) {
    BundleLoader loader(Find(title, "Android/" + title + "/data/all/rooms/" + room + ".ab"));
    while (!loader.Step()) std::this_thread::yield();
    bundle_ = loader.GetBundle();
    models_.clear();
    if (room_) room_->Destroy();
    room_ = Scene::GetRoot().AddChild(room);
    for (auto& element : bundle_->GetAssets().at(0).As<PkgObjectData>()->Objects) {
      auto& model = element.Obj.As<Object>()->Copy(*room_);
      if (auto animation = model.Get<ClipAnimation>()) animation->Stop();  // the pictures show things at rest
      models_.emplace_back(element.Tag, model);
    }
    ReadCameras(title, room);
  }

  /// Reads a room's cameras from lines such as `camera window EYE TARGET DEGREES`, in the core's units.
  void ReadCameras(const std::string& title, const std::string& room) {
    auto archive = Find(title, "static/" + title + "/all/" + title + "_data.wad").Read();
    auto list = archive.substr(archive.find("=== rooms/" + room + "\n") + 1);
    std::istringstream lines(list.substr(0, list.find("===", 4)));
    cameras_.clear();
    for (std::string line, word, name; std::getline(lines, line);) {
      std::istringstream words(line);
      CameraView view;
      words >> word >> name >> view.Eye.X >> view.Eye.Y >> view.Eye.Z >> view.Target.X >> view.Target.Y >>
          view.Target.Z >> view.Degrees;
      if (words && word == "camera") cameras_[name] = view;
    }
  }

  void UseCamera(const std::string& camera) {
    auto& view = cameras_.at(camera);
    auto toEngine = [](Vector3 position) { return Vector3{-position.X, position.Y, position.Z} * 0.1f; };
    auto& transform = *camera_->GetObject().Get<Transform>();
    transform.Position = toEngine(view.Eye);
    transform.LookAt(toEngine(view.Target), {0, 1, 0});
    camera_->FieldOfView = view.Degrees;
  }

  template <class Call>
  void ForEachMaterial(Call call) {
    for (size_t i = 0; i < models_.size(); ++i)
      for (auto& renderer : models_[i].second->GetAllInChildren<MeshRenderer>())
        for (size_t part = 0; part < renderer->Materials.size(); ++part) call(i, renderer->GetOwnMaterial(part));
  }

  /// Returns the model that a touch finds at a point of the picture, in fractions of its size from the top left.
  std::string FindTouched(float x, float y) {
    ForEachMaterial([](size_t model, Material& material) {
      material.Set("_OffColor", Color{float(model + 1) / 255, 0, 1, 1});
    });
    auto pick = std::make_shared<RenderTarget>("pick", 60, 34, true);
    camera_->Target = pick;
    camera_->IsSmooth = false;
    Material::SetGlobal("_ColorMap", 1.f);
    camera_->Draw();
    Material::SetGlobal("_ColorMap", 0.f);
    camera_->Target = nullptr;
    camera_->IsSmooth = true;
    auto number = pick->Read(int(x * 60), int((1 - y) * 34), 1, 1).GetColor(0, 0) & 255;
    return number ? models_.at(number - 1).first : "";
  }

  /// Adds a person: a picture of 0.674 x 1.82, which turns to the camera.
  Object& AddPerson(const std::string& title, const std::string& name, Vector3 feet) {
    BundleLoader loader(Find(title, "Android/" + title + "/data/all/cg/people/" + name + ".ab"));
    while (!loader.Step()) std::this_thread::yield();
    auto& person = Scene::GetRoot().AddChild(name);
    auto& transform = person.Add<Transform>();
    transform.Position = Vector3{-feet.X, feet.Y - 0.2f, feet.Z} * 0.1f;
    auto eye = camera_->GetObject().Get<Transform>()->Position;
    transform.LookAt({eye.X, transform.Position.Y, eye.Z}, {0, 1, 0});
    auto& renderer = person.Add<MeshRenderer>();
    renderer.Mesh = std::make_shared<Mesh>();
    renderer.Mesh->Positions = {{0.337f, 0, 0}, {0.337f, 1.82f, 0}, {-0.337f, 1.82f, 0}, {-0.337f, 0, 0}};
    renderer.Mesh->Uvs = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    renderer.Mesh->Indexes = {0, 1, 2, 0, 2, 3};
    renderer.Materials = {std::make_shared<Material>(name, Asset<Shader>::Get("Model"))};
    renderer.Materials[0]->Queue = DrawQueue::Over;
    renderer.Materials[0]->SetTexture(*loader.GetBundle()->Find<Texture>(name));
    return person;
  }

  struct CameraView {
    Vector3 Eye, Target;
    float Degrees = 60;
  };
  Ref<Camera> camera_;
  std::shared_ptr<const Bundle> bundle_;
  Ref<Object> room_;
  std::vector<std::pair<std::string, Ref<Object>>> models_;
  std::map<std::string, CameraView> cameras_;
};

/// A thing at a point of the picture, in fractions of its size from the top left.
struct Thing {
  const char *Title, *Room, *Camera, *Name;
  float X, Y;
  int Color;  // 0xRRGGBB
};

TEST_F(RoomsTest, ThingsAreTouchedWhereTheyAreShown) {
  const Thing things[] = {
      {"ka1", "blue-dyehouse", "window", "white-cloth", 0.19f, 0.56f, 0x9B717F},
      {"ka1", "blue-dyehouse", "window", "vat-middle", 0.85f, 0.7f, 0x392533},
      {"ka1", "blue-landing", "shore", "ferry", 0.353f, 0.605f, 0x453848},
      {"ka1", "blue-landing", "shore", "cloth-1", 0.86f, 0.4f, 0x827E9D},
      {"ka2", "car-cabin", "loop", "passenger", 0.345f, 0.46f, 0x150D20},
      {"ka2", "car-cabin", "loop", "rules", 0.965f, 0.41f, 0xDCD2C3},
      {"ka2", "car-wheelhouse", "wheel", "wheel", 0.73f, 0.5f, 0x3B2647},
      {"ka2", "car-wheelhouse", "wheel", "stool", 0.695f, 0.775f, 0xDE895F},
  };
  for (auto& [title, room, camera, name, x, y, color] : things) {
    if (!room_ || room_->Name != room) Load(title, room);
    UseCamera(camera);
    Scene::Step();
    SavePicture(fmt::format(".{}-{}", room, camera));
    auto shown = Device::ReadScreen().GetColor(int(x * 960), int((1 - y) * 540));
    for (int shift : {0, 8, 16}) EXPECT_NEAR(int(shown >> shift & 255), color >> (16 - shift) & 255, 3) << name;

    EXPECT_EQ(FindTouched(x, y), name);
  }

  Load("ka1", "blue-dyehouse");
  cameras_["ladder"] = {{25, 15, 9}, {43, 12, 9}, 44};
  UseCamera("ladder");
  Scene::Step();
  EXPECT_EQ(FindTouched(0.5f, 0.5f), "ladder") << "the ladder is also touched between its rungs";
}

/// The test also saves pictures to look at: each camera with a person in the room, by day and at night.
TEST_F(RoomsTest, RoomsAreDarkerAtNight) {
  struct Scene {
    const char *Title, *Room, *Camera, *Person;
    Vector3 Feet;  // in the core's units
  };
  const Scene scenes[] = {
      {"ka1", "blue-dyehouse", "window", "nao", {-8, 0, -9}},
      {"ka1", "blue-dyehouse", "cloth", "nao", {-19, 0, 5}},
      {"ka1", "blue-dyehouse", "door", "nao", {4, 0, 13}},
      {"ka1", "blue-landing", "shore", "ren", {-7.4f, 5.5f, -44}},
      {"ka1", "blue-landing", "end", "nao", {6, 5.5f, -232}},
      {"ka1", "blue-landing", "ferry", "toku", {-5.5f, 5.5f, -142}},
      {"ka2", "car-cabin", "loop", "marit", {-5.5f, 2.125f, -3.5f}},
      {"ka2", "car-cabin", "talk", "marit", {-6.4f, 3, 2}},
      {"ka2", "car-cabin", "aisle", "marit", {6, 4.25f, 1}},
      {"ka2", "car-cabin", "down", "marit", {-7.5f, 2.125f, 2}},
      {"ka2", "car-other", "aisle", "marit", {6, 4.25f, 1}},
      {"ka2", "car-other", "loop", "marit", {-5.5f, 2.125f, -3.5f}},
      {"ka2", "car-wheelhouse", "wheel", "anselm", {-11.7f, 0, 1.7f}},
      {"ka2", "car-wheelhouse", "window", "anselm", {-12.2f, 0, 0.2f}},
      {"ka2", "car-wheelhouse", "door", "marit", {9, 0, 5}},
  };
  for (auto& [title, room, camera, person, feet] : scenes) {
    if (!room_ || room_->Name != room) Load(title, room);
    UseCamera(camera);
    auto& personObject = AddPerson(title, person, feet);
    float brightness[2];
    for (bool isNight : {false, true}) {
      ForEachMaterial([&](size_t, Material& material) {
        material.Shader = Asset<Shader>::Get(isNight ? "BgModelNight" : "BgModel");
      });
      Kas::Scene::Step();
      SavePicture(fmt::format(".{}-{}{}", room, camera, isNight ? "-night" : ""));
      auto picture = Device::ReadScreen();
      brightness[isNight] = float(std::accumulate(picture.Bytes.begin(), picture.Bytes.end(), uint64_t(0))) /
                                float(picture.Width * picture.Height) -
                            255;  // alpha
    }
    EXPECT_LT(brightness[1], brightness[0] * 0.75f) << room << " " << camera;
    personObject.Destroy();
  }
}

}  // namespace Kas
