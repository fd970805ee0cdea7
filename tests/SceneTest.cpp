#include "tests/SceneTest.h"

#include "core/AppUtil.h"
#include "core/CamScaler.h"
#include "core/CoreFrame.h"
#include "core/Requests.h"
#include "engine/graphics/Device.h"
#include "engine/platform/InputQueue.h"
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

/// Touches the empty screen, which ends what keys, pad or mouse had begun.
void SceneTest::ForgetInput() {
  InputQueue::Reset();
  EventSystem::SetEnabled(true);
  InputQueue::Push({EventType::TouchBegan, 1, {}, {}});
  Scene::Step();
  InputQueue::Reset();
  EventSystem::SetEnabled(false);
  EventSystem::SetEnabled(true);
  Scene::Step();
  Scene::Clear();
  Hid::ReloadSetting();
  VirtualInputManager::ForgetCore();
}

}  // namespace Kas
