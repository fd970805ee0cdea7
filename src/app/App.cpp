#include "app/App.h"

#include "app/FramePace.h"
#include "engine/Log.h"
#include "engine/assets/Files.h"
#include "engine/net/WebRequest.h"
#include "engine/platform/EventDoor.h"
#include "engine/platform/Window.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"

namespace Kas {

App::App(const AppOptions& options) : options_(options) {
  Files::MountPack(std::filesystem::read_symlink("/proc/self/exe").parent_path() / "base.tp");
  Window::Open(options_.Width, options_.Height, options_.IsOffScreen);
  Templates::Get(options_.StartScene).Copy(Scene::GetRoot()).SetActive(true);
}

App::~App() {
  Scene::Clear();
  Window::Close();
}

void App::Run() {
  for (FramePace pace; !EventDoor::HasQuit();) RunFrame(options_.IsOffScreen ? 1.0 / 60 : pace.Wait());
}

void App::RunFrame(double seconds) {
  Window::ReadEvents();
  EventDoor::Latch();
  WebRequest::Deliver();
  Scene::Step(seconds);
  Window::Show();
}

}  // namespace Kas
