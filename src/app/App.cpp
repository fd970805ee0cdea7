#include "app/App.h"

#include <algorithm>
#include <csignal>
#include <future>

#include "content/ResourceCache.h"
#include "core/Preferences.h"
#include "engine/audio/AudioDevice.h"
#include "engine/graphics/Device.h"
#include "engine/platform/Window.h"
#include "engine/scene/Scene.h"
#include "engine/ui/UiTree.h"
#include "engine/video/VideoPlayer.h"
#include "game/GameManager.h"

namespace Kas {

static volatile std::sig_atomic_t hasQuitSignal = false;

/// Makes the program leave its loop, and save, when it gets a signal or its terminal closes.
static void HandleSignals() {
  for (int signal : {SIGTERM, SIGINT, SIGHUP})
    if (std::signal(signal, [](int) { hasQuitSignal = true; }) == SIG_IGN) std::signal(signal, SIG_IGN);
}

App::App(AppOptions options) : options_(std::move(options)) {
  std::signal(SIGPIPE, SIG_IGN);  // otherwise, writing to a closed log would end the program
  // The sound device and the window each take a moment to open, so both happen at once.
  auto sound = std::async(std::launch::async, options_.IsOffScreen ? AudioDevice::Open : AudioDevice::OpenSpeakers);
  if (options_.IsOffScreen) {
    Device::OpenOffscreen(options_.Width, options_.Height);
    // Makes all runs show the same, however busy the machine is.
    GameManager::Patience = 5000;
    ResourceCache::LoadsWithinFrame = true;
    VideoPlayer::DecodesWithinFrame = true;
  } else {
    OpenWindow();
    UiTree::DecodesInBackground = true;
  }
  if (!options_.Script.empty()) {
    requests_.emplace();
    script_.emplace(options_.ScriptName, options_.Script, options_.Pictures);
  }
  if (!options_.Record.empty()) recorder_.emplace(options_.Record);
  sound.get();
  Scene::Load(options_.StartScene);
}

static constexpr auto fullScreenKey = "FullScreen";

void App::OpenWindow() {
  isFullScreen_ = options_.IsFullScreen || Preferences::GetInt(fullScreenKey);
  Window::Open(options_.Width, options_.Height, isFullScreen_);
  Window::OnLost = Scene::Quit;
}

/// Remembers for the next start whether the window fills the screen.
void App::SaveFullScreen() {
  bool isFullScreen = Window::IsFullScreen();
  if (std::exchange(isFullScreen_, isFullScreen) != isFullScreen) Preferences::SetInt(fullScreenKey, isFullScreen);
}

/// Hides the window first, since saving may take a moment that the player needn't see.
App::~App() {
  if (!options_.IsOffScreen) Window::Hide();
  Scene::Quit();
  Scene::Clear();
  InputQueue::Reset();
  if (!options_.IsOffScreen) Window::Close();
}

void App::Run() {
  HandleSignals();  // only now: if a driver hangs during the start, a signal must still end the program at once
  while (!InputQueue::IsQuitRequested() && !hasQuitSignal && !(script_ && script_->HasEnded()))
    RunFrame(IsPaced() ? pace_.Wait() : FramePace::Frame);
}

/// Without a window, or while it is minimised, frames are drawn only for the screenshots that a script takes.
void App::RunFrame(double seconds) {
  Scene::IsDrawn = !options_.IsOffScreen && Window::IsVisible();
  if (script_) script_->Advance();
  // After a long load, the game continues where it was, and doesn't jump ahead.
  constexpr double maxStep = 0.1;
  Time::Real += std::max(seconds - maxStep, 0.0);
  Scene::Step(std::min(seconds, maxStep));
  if (script_) script_->SaveScreenshot();
  if (IsPaced() && GameManager::HasInstance()) GameManager::Instance->CatchUp(pace_.GetDue());
  if (options_.IsOffScreen) return;
  if (Scene::IsDrawn) Window::Present();
  SaveFullScreen();
}

}  // namespace Kas
