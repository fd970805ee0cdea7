#include "benchmarks/Benchmark.h"
#include "content/PreloadResource.h"
#include "content/ResourceCache.h"
#include "core/CoreFrame.h"
#include "core/GameSetting.h"
#include "core/Requests.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "protocol/game/UpdateFrame.h"
#include "screens/LoadOrder.h"
#include "ui/AppBrowser.h"
#include "ui/GameViews.h"
#include "ui/WindowTemplate.h"

namespace Kas {

/// All screens of a title, while the core shows none of them.
static void MeasureTitle(Report& report, bool isKa1) {
  GameSetting::IsKa1 = isKa1;
  Templates::Look = isKa1 ? "blue" : "car";
  Scene::Clear();
  GameViews::Clear();
  ResourceCache::ReleaseAllForce();
  ResourceCache::Init();
  for (auto& window : WindowTemplate::All)
    if (auto old = PreloadResource::Find(ToLower(window.Name))) old->Dispose();
  WindowTemplate::RegisterAll();
  for (auto* part : {"system/Audio", "system/Movie", "system/MainUi"}) Templates::Get(part).Copy(Scene::GetRoot());
  for (std::string path : LoadOrder::Get(isKa1)) {
    if (!Files::Find("templates/" + path + ".xml")) continue;
    auto& screen = Templates::Get(path).Copy(*AppBrowser::GetViewHolder());
    GameViews::Add(LoadOrder::GetName(path), screen);
  }
  Game::UpdateFrame frame;
  auto update = [&] {
    Requests::TakeAll();
    CoreFrame::UpdateFrameRequest = std::make_shared<Game::UpdateFrameRequest>();
    ++CoreFrame::Number;
    for (auto& screen : GameViews::GetAll()) screen.View->UpdateView(frame);
  };
  for (int i = 0; i < 60; ++i) update(), Scene::Step();
  auto title = fmt::format("{} idle screens of title {}", GameViews::GetAll().size(), isKa1 ? 1 : 2);
  report.Add(title + " follow a core frame", Measure(update, 300), 0.0001);
  report.Add(title + " in a frame of the program", Measure([] { Scene::Step(); }, 300), 0.001);
}

}  // namespace Kas

int main() {
  auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  for (auto pack : {"base.tp", "fonts.tp"}) Kas::Files::MountPack(folder / pack);
  Kas::Requests::Open();
  Kas::Scene::IsDrawn = false;
  Kas::Report report("screens");
  Kas::MeasureTitle(report, true);
  Kas::MeasureTitle(report, false);
  Kas::Scene::Clear();
}
