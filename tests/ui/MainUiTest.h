#pragma once

#include "content/PreloadResource.h"
#include "content/ResourceCache.h"
#include "engine/ui/EventSystem.h"
#include "tests/SceneTest.h"
#include "ui/AppBrowser.h"
#include "ui/Popup.h"
#include "ui/WindowTemplate.h"

namespace Kas {

/// The program's windows and pages, with what stands around them.
class MainUiTest : public SceneTest {
 protected:
  MainUiTest() { OpenUi("blue"); }

  void OpenUi(const std::string& look) {
    Set(Templates::Look, look);
    for (auto name : {"popup", "popupnormal", "popuplarge", "emptypage", "system/waitfortap"})
      if (auto old = PreloadResource::Find(name)) old->Dispose();
    ResourceCache::ReleaseAllForce();
    ResourceCache::Init();
    WindowTemplate::RegisterAll();
    Open<Browser>("system/MainUi");
  }

  void Play(double seconds) {
    for (double end = Time::Game + seconds; Time::Game < end;) Scene::Step();
  }
};

}  // namespace Kas
