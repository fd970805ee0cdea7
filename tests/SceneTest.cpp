#include "tests/SceneTest.h"

#include "core/AppUtil.h"
#include "core/CamScaler.h"
#include "core/CoreFrame.h"
#include "core/Requests.h"
#include "engine/graphics/Device.h"
#include "engine/platform/EventDoor.h"
#include "engine/platform/Screen.h"
#include "engine/ui/EventSystem.h"
#include "input/Hid.h"
#include "input/VirtualInputManager.h"

namespace Kas {

SceneTest::SceneTest() {
  Requests::Open();
  Device::Resize(1920, 1080);
  Scene::IsDrawn = false;
}

SceneTest::~SceneTest() {
  Scene::Clear();
  for (; !restores_.empty(); restores_.pop_back()) restores_.back()();
  ForgetInput();
  CoreFrame::LastUpdateFrame = nullptr;
  CoreFrame::UpdateFrameRequest = nullptr;
  CamScaler::CurrentScreenInfo.reset();
  AppUtil::GScreenOverFlowX = AppUtil::GScreenOverFlowY = 0;

  for (auto& line : Log::Lines)
    if (line.starts_with("error")) ADD_FAILURE() << "logged: " << line;
  Log::Lines.clear();
}

/// A finger on the empty screen ends what keys, pad or mouse had begun.
void SceneTest::ForgetInput() {
  EventDoor::Reset();
  EventSystem::SetEnabled(true);
  EventDoor::Push({Happening::TouchBegan, 1, {}, {}});
  Scene::Step();
  EventDoor::Reset();
  EventSystem::SetEnabled(false);
  EventSystem::SetEnabled(true);
  Scene::Step();
  Scene::Clear();
  Hid::ReloadSetting();
  VirtualInputManager::Forget();
}

}  // namespace Kas
