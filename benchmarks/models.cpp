#include <GLES3/gl3.h>
#include <dlfcn.h>

#include "benchmarks/Benchmark.h"
#include "content/PkgObjectData.h"
#include "engine/assets/BundleLoader.h"
#include "engine/assets/PackFileSystem.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Device.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/scene/Scene.h"

// ---- The driver can be made to do nothing, to measure only what the program does

static bool isDriverMuted = false;

#define MUTE(name, parameters, ...)                                                   \
  extern "C" void name parameters {                                                   \
    static auto real = reinterpret_cast<void(*) parameters>(dlsym(RTLD_NEXT, #name)); \
    if (!isDriverMuted) real(__VA_ARGS__);                                            \
  }
MUTE(glActiveTexture, (GLenum a), a)
MUTE(glBindBuffer, (GLenum a, GLuint b), a, b)
MUTE(glBindBufferBase, (GLenum a, GLuint b, GLuint c), a, b, c)
MUTE(glBindSampler, (GLuint a, GLuint b), a, b)
MUTE(glBindTexture, (GLenum a, GLuint b), a, b)
MUTE(glBindVertexArray, (GLuint a), a)
MUTE(glBlendEquationSeparate, (GLenum a, GLenum b), a, b)
MUTE(glBlendFunc, (GLenum a, GLenum b), a, b)
MUTE(glBufferData, (GLenum a, GLsizeiptr b, const void* c, GLenum d), a, b, c, d)
MUTE(glClear, (GLbitfield a), a)
MUTE(glCullFace, (GLenum a), a)
MUTE(glDepthFunc, (GLenum a), a)
MUTE(glDepthMask, (GLboolean a), a)
MUTE(glDisable, (GLenum a), a)
MUTE(glDrawElements, (GLenum a, GLsizei b, GLenum c, const void* d), a, b, c, d)
MUTE(glEnable, (GLenum a), a)
MUTE(glUniform1f, (GLint a, GLfloat b), a, b)
MUTE(glUniform1i, (GLint a, GLint b), a, b)
MUTE(glUniform3fv, (GLint a, GLsizei b, const GLfloat* c), a, b, c)
MUTE(glUniform4fv, (GLint a, GLsizei b, const GLfloat* c), a, b, c)
MUTE(glUniformMatrix4fv, (GLint a, GLsizei b, GLboolean c, const GLfloat* d), a, b, c, d)
MUTE(glUseProgram, (GLuint a), a)
MUTE(glVertexAttrib4f, (GLuint a, GLfloat b, GLfloat c, GLfloat d, GLfloat e), a, b, c, d, e)

namespace Kas {

static Camera& AddCamera(Vector3 place, Vector3 target) {
  auto& object = Scene::GetRoot().AddChild("Camera");
  auto& transform = object.Add<Transform>();
  transform.Position = place;
  transform.LookAt(target, {0, 1, 0});
  auto& camera = object.Add<Camera>();
  camera.Layers = {Layer::Default};
  return camera;
}

// ---- People of 60 bones, all of which move

constexpr int models = 100, bones = 60;

static std::shared_ptr<Mesh> MakeBody() {
  MeshData mesh;
  mesh.Bones.resize(bones, {glm::mat4(1)});
  for (uint32_t bone = 0; bone < bones; ++bone)
    for (auto corner : {Vector3{-0.1f, 0, 0}, {0, 0.1f, 0}, {0.1f, 0, 0}}) {
      mesh.Indexes.push_back(uint16_t(mesh.Positions.size()));
      mesh.Positions.push_back(corner);
      mesh.Joints.push_back(bone);
      mesh.Weights.push_back(255);
    }
  return std::make_shared<Mesh>(std::move(mesh));
}

static std::vector<Transform*> AddPeople() {
  std::vector<Transform*> moving;
  auto body = MakeBody();
  auto material = std::make_shared<Material>("Body", Asset<Shader>::Get("Model"));
  material->Queue = DrawQueue::Solid;
  for (int model = 0; model < models; ++model) {
    auto& object = Scene::GetRoot().AddChild("Model");
    auto& renderer = object.Add<MeshRenderer>();
    renderer.Mesh = body;
    renderer.Materials = {material};
    object.Add<Transform>().Position = {float(model % 10) - 5, 0, float(model / 10)};
    for (int bone = 0; bone < bones; ++bone) {  // limbs of six bones each
      auto& parent = bone % 6 ? renderer.Bones.back()->GetObject() : object;
      auto& joint = parent.AddChild("Bone").Add<Transform>();
      joint.Position = {0, 0.1f, 0};
      renderer.Bones.push_back(joint);
      moving.push_back(&joint);
    }
  }
  return moving;
}

static void MeasurePeople(Report& report) {
  auto& camera = AddCamera({0, 2, -12}, {0, 1, 0});
  auto moving = AddPeople();
  camera.Draw();
  float angle = 0;
  auto draw = [&] {
    for (auto* bone : moving) bone->Rotation = Quaternion{0, 0, angle, 1};
    angle += 0.001f;
    camera.Draw();
  };
  isDriverMuted = true;
  double ours = Measure(draw, 200);
  isDriverMuted = false;
  report.Add("drawing 100 models of 60 bones, all moved, besides the driver", ours, 0.001);
  report.Add("looking for them when none is in view",
             Measure(
                 [&] {
                   camera.GetObject().Get<Transform>()->Position.Z = 1000;
                   camera.Draw();
                 },
                 100),
             0.001);
  fmt::print("out of view, {} is drawn\n", camera.HasDrawn() ? "something" : "nothing");
  Scene::Clear();
}

// ---- A room

static FileRange FindRoom() {
  auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "packs/ka2";
  for (auto& file : std::filesystem::directory_iterator(folder))
    if (auto range = PackFileSystem(file.path()).GetRange("Android/ka2/data/all/rooms/car-cabin.ab")) return *range;
  throw std::runtime_error(folder.string() + ": no pack has the room 'car-cabin'");
}

static double CountTriangles(const FileRange& room) {
  PackFileSystem files(room);
  size_t corners = 0;
  for (auto& file : files.GetFiles())
    if (file.ends_with(".mesh")) corners += MeshData::Read(files.ReadAllBytes(file)).Indexes.size();
  return double(corners) / 3;
}

static void MeasureRoom(Report& report) {
  auto& camera = AddCamera({2.5f, 1.62f, 1.2f}, {-0.75f, 1.6f, -1.6f});
  double longest = 0;
  auto measureFrame = [&](auto work) { longest = std::max(longest, Measure(work, 1)); };
  auto room = FindRoom();
  BundleLoader loader(room);
  for (bool isLoaded = false; !isLoaded;) {
    measureFrame([&] { isLoaded = loader.Step(); });
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  auto& pack = *loader.GetBundle()->GetAssets().at(0).As<PkgObjectData>();
  measureFrame([&] {
    for (auto& element : pack.Objects) element.Obj.As<Object>()->Copy(Scene::GetRoot());
  });
  double step = Measure([] { Scene::Step(); }, 1);  // the first one brings it to the GPU
  constexpr double wanted = 15000;
  report.Add("the longest frame while a room of 15,000 triangles loads", longest * wanted / CountTriangles(room), 0.02);
  report.Add("the first frame that shows it", step, 0.02);

  RenderTarget pick("pick", 60, 34, true);
  camera.Target = std::shared_ptr<RenderTarget>(&pick, [](auto*) {});
  Material::SetGlobal("_ColorMap", 1.f);
  report.Add("picking a point",
             Measure(
                 [&] {
                   camera.Draw();
                   pick.Read(30, 17, 1, 1);
                 },
                 50),
             0.002);
  camera.Target = nullptr;
  Scene::Clear();
}

}  // namespace Kas

int main() {
  using namespace Kas;
  Files::MountPack(std::filesystem::read_symlink("/proc/self/exe").parent_path() / "base.tp");
  Device::OpenOffscreen(960, 544);
  Report report("models");
  MeasurePeople(report);
  MeasureRoom(report);
}
