#pragma once

#include "content/PreloadResource.h"
#include "content/ResourceCache.h"
#include "core/FrameHooks.h"
#include "protocol/game/FrameRequest.h"
#include "tests/engine/ui/UiTest.h"
#include "ui/AppBrowser.h"
#include "ui/Popup.h"
#include "ui/WindowTemplate.h"

namespace Kas {

/// A test with the program's windows and pages, and the buttons and curtains around them.
class MainUiTest : public UiTest {
 protected:
  MainUiTest() {
    OpenUi("blue");
    controls.clear();
    Set(FrameHooks::PushKeyControl, {});
    FrameHooks::PushKeyControl.Set([](int control) { controls.push_back(Game::KaCtrl(control)); });
  }

  ~MainUiTest() override {
    Scene::Clear();
    ForgetWindows();
  }

  void OpenUi(const std::string& look) {
    Set(Templates::Look, look);
    ForgetWindows();
    ResourceCache::Init();
    WindowTemplate::RegisterAll();
    Open<Browser>("system/MainUi");
  }

  /// Returns the controls that the screens have pushed since the last call.
  std::vector<Game::KaCtrl> TakeControls() { return std::exchange(controls, {}); }

  void Play(double seconds) {
    for (double end = Time::Game + seconds; Time::Game < end;) Scene::Step();
  }

 private:
  static void ForgetWindows() {
    for (auto& window : WindowTemplate::All)
      if (auto old = PreloadResource::Find(ToLower(window.Name))) old->Dispose();
    ResourceCache::ReleaseAllForce();
  }

  static inline std::vector<Game::KaCtrl> controls;
};

}  // namespace Kas
