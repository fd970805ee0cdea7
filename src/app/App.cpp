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

static volatile std::sig_atomic_t isToldToEnd = false;

/// Whoever ends the program or closes its terminal leaves it the time to save.
static void ListenToSystem() {
  for (int signal : {SIGTERM, SIGINT, SIGHUP})
    if (std::signal(signal, [](int) { isToldToEnd = true; }) == SIG_IGN) std::signal(signal, SIG_IGN);
}

App::App(AppOptions options) : options_(std::move(options)) {
  std::signal(SIGPIPE, SIG_IGN);  // whoever read the log has gone
  // Sound and picture each take a moment.
  auto sound = std::async(std::launch::async, options_.IsOffScreen ? AudioDevice::Open : AudioDevice::OpenSpeakers);
  if (options_.IsOffScreen) {
    Device::OpenOffscreen(options_.Width, options_.Height);
    // Each run shows the same, however busy the machine is.
    GameManager::Patience = 5000;
    ResourceCache::LoadsWithinFrame = true;
    VideoPlayer::DecodesWithinFrame = true;
  } else {
    OpenWindow();
    UiTree::LetsPicturesCome = true;
  }
  if (!options_.Hands.empty()) {
    requests_.emplace();
    hands_.emplace(options_.HandsName, options_.Hands, options_.Pictures);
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

/// The next start begins as the player last had it.
void App::KeepFullScreen() {
  bool isFullScreen = Window::IsFullScreen();
  if (std::exchange(isFullScreen_, isFullScreen) != isFullScreen) Preferences::SetInt(fullScreenKey, isFullScreen);
}

/// Saving may take a moment: for the player it's over at once.
App::~App() {
  if (!options_.IsOffScreen) Window::Hide();
  Scene::Quit();
  Scene::Clear();
  EventDoor::Reset();
  if (!options_.IsOffScreen) Window::Close();
}

void App::Run() {
  ListenToSystem();  // not before: a driver that hangs would keep whoever wants to end the program waiting
  while (!EventDoor::HasQuit() && !isToldToEnd && !(hands_ && hands_->HaveEnded()))
    RunFrame(IsPaced() ? pace_.Wait() : FramePace::Frame);
}

/// Without a window, or while it is minimised, only the pictures that are wanted are drawn.
void App::RunFrame(double seconds) {
  Scene::IsDrawn = !options_.IsOffScreen && Window::IsSeen();
  if (hands_) hands_->Act();
  // After a long load the game goes on where it was, and doesn't jump ahead.
  constexpr double longest = 0.1;
  Time::Real += std::max(seconds - longest, 0.0);
  Scene::Step(std::min(seconds, longest));
  if (hands_) hands_->Look();
  if (IsPaced() && GameManager::HasInstance()) GameManager::Instance->UseWait(pace_.GetDue());
  if (options_.IsOffScreen) return;
  if (Scene::IsDrawn) Window::Show();
  KeepFullScreen();
}

}  // namespace Kas
