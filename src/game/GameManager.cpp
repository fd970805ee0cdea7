#include "game/GameManager.h"

#include <algorithm>
#include <cmath>

#include "content/Downloader.h"
#include "content/PkgResourceManager.h"
#include "content/ResourceCache.h"
#include "core/AppUtil.h"
#include "core/CamScaler.h"
#include "core/CoreFrame.h"
#include "core/GameSetting.h"
#include "core/Requests.h"
#include "engine/Log.h"
#include "engine/assets/UnionFileSystem.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Rect.h"
#include "game/TitlePage.h"
#include "input/Hid.h"
#include "input/VirtualInputManager.h"
#include "media/AudioManager.h"
#include "media/VideoManager.h"
#include "render/BillboardManager.h"
#include "render/CameraManager.h"
#include "render/FontManager.h"
#include "render/ModelManager.h"
#include "render/PolyManager.h"
#include "save/OptionManager.h"
#include "save/SaveDataManager.h"
#include "screens/LoadOrder.h"
#include "ui/AppBrowser.h"
#include "ui/Browser.h"
#include "ui/FrameState.h"

namespace Kas {

REGISTER(GameManager);

using namespace std::chrono_literals;

// ---- The life of the core

Task GameManager::Init() {
  StartNewCore();
  while (!IsCoreRunning()) co_await NextFrame();
  LoadViews();
  CamScaler::SendScreenSize();
  lastProcessAt_ = Time::Game;
  initialized_ = true;
}

void GameManager::StartNewCore() {
  EndCore();
  Run(StartCore());
}

/// Goes to the title page, which closes what was open, asks the new core for the title, and only then uncovers the
/// screen. If a title page already waits for a core, it will find the new one.
void GameManager::Restart() {
  GameSetting::DebugStartEnabled = false;  // the scene that was jumped to may be what stopped the core
  StartNewCore();
  auto page = Browser::HasInstance() ? Browser::Instance->GetCurrentWindow() : None;
  auto title = page ? page->GetObject().Get<TitlePage>() : None;
  if (!page || (title && title->IsWaiting()) || (titleOpened_ && titleOpened_->IsPending())) return;
  titleOpened_ = Browser::GoTo("TitlePage", {.ClearHistory = true, .Fade = true, .NoFadein = true});
}

void GameManager::RestartAt(int chapter, int scene, int subscene) {
  GameSetting::DebugStartEnabled = true;
  GameSetting::DebugStartChapter = chapter;
  GameSetting::DebugStartScene = scene;
  GameSetting::DebugStartSubscene = subscene;
  StartNewCore();
}

/// Clears what the last core has shown and played; otherwise it would stay over the new core's game.
void GameManager::ForgetLastCore() {
  for (auto& list : latestSpriteList_) list = nullptr;
  latestDrawFrame_ = std::make_shared<Game::DrawFrame>();  // an empty one: the next core may send none for long
  CoreFrame::LastUpdateFrame = nullptr;
  CoreFrame::UpdateFrameRequest = nullptr;
  if (AudioManager::HasInstance()) AudioManager::Instance->ForgetCore();
  if (VideoManager::HasInstance()) VideoManager::Instance->Stop();
  if (ModelManager::HasInstance()) ModelManager::Instance->Clear();
  if (CameraManager::HasInstance()) {  // the core may have stopped while the screen was faded out
    CameraManager::Instance->Set2D({.TexNo = -1});
    CameraManager::Instance->GetPostEffect2D().GameUpdate();
    CameraManager::Instance->Set3D({});
  }
  if (SpriteManager::HasInstance()) SpriteManager::Instance->ForgetCore();
  if (PkgResourceManager::HasInstance()) PkgResourceManager::Instance->ForgetAddresses();
  AppBrowser::ForgetScreens();
}

/// Starts the core in the next frame, since a message from the old core may have asked for it. A later call replaces a
/// call that is still waiting.
Task GameManager::StartCore() {
  int start = ++startCount_;
  isCoreStarted_ = false;
  double deadline = Time::Unscaled + CoreThread::TimeoutMilliseconds / 1000.;
  do {
    co_await NextFrame();
    if (start != startCount_) co_return;
    if (Time::Unscaled > deadline) startFailure_ = "the core doesn't end";
  } while (unicom_ && !unicom_->HasCoreEnded(0ms));

  unicom_ = nullptr;
  if (initialized_) {  // with new screens, in which nothing is left of the earlier game
    for (auto& entry : GameViews::GetAll()) entry.Object->Destroy();
    GameViews::Clear();
    LoadViews();
  }
  ForgetLastCore();
  try {
    ResourceCache::SetDependencies(
        RogueFileSystem::Instance->ReadAllText("static/" + AppUtil::GetTitleDir() + "/all/dependency.txt"));
  } catch (const std::exception& error) {
    Log::Exception(error);
    startFailure_ = error.what();
    co_return;
  }
  startFailure_.clear();
  unicom_ = std::make_unique<Unicom>(Core);
  while (!unicom_->Start(std::chrono::milliseconds(Patience / 8))) {
    co_await NextFrame();
    if (start != startCount_) co_return;
  }
  isCoreStarted_ = true;
  isCoreLate_ = false;
  VirtualInputManager::ForgetCore();
  if (!initialized_) co_return;
  lastProcessAt_ = Time::Game;
  CamScaler::SendScreenSize();
  if (OptionManager::HasInstance()) OptionManager::Instance->SendValue();
}

/// Ends the core, but lets it finish its frame first: there may be something to save in it.
void GameManager::EndCore() {
  if (!unicom_ || unicom_->IsFinished()) return;
  Log::Info("Send ApplicationQuit");
  try {
    if (isCoreStarted_ && unicom_->IsCoreWorking()) unicom_->OnUpdate(2s);
  } catch (const std::exception& error) {
    Log::Exception(error);
  }
  unicom_->Dispose();
}

void GameManager::ApplicationQuit() {
  EndCore();
  // The core's last frame may have brought a save, and SaveDataManager's own ApplicationQuit may have come before it.
  if (SaveDataManager::HasInstance()) SaveDataManager::Instance->CommitAutoSaveData();
  if (unicom_) unicom_->WaitForEnd(2s);
  unicom_ = nullptr;
}

void GameManager::ApplicationPaused(bool isPaused) {
  if (unicom_) unicom_->SetPaused(isPaused);
}

void GameManager::OnRemove() {
  ApplicationQuit();
  GameViews::Clear();
  CoreFrame::LastUpdateFrame = nullptr;
  CoreFrame::UpdateFrameRequest = nullptr;
  MonoSingleton::OnRemove();
}

std::string GameManager::GetFailure() const {
  return unicom_ && startFailure_.empty() ? unicom_->GetFailure() : startFailure_;
}
bool GameManager::CanRestart() const { return !unicom_ || unicom_->HasCoreEnded(0ms); }

/// A screen that can't be loaded is left out; the others can still be used.
void GameManager::LoadViews() {
  auto holder = AppBrowser::GetViewHolder();
  for (auto* path : LoadOrder::Get(GameSetting::IsKa1)) {
    auto name = LoadOrder::GetName(path);
    Ref<Object> object;
    try {
      object = ResourceCache::Create(name).GetValue();
      GameViews::Add(name, *object);
    } catch (const std::exception& error) {
      if (object) object->Destroy();
      Log::Warning("cannot load GameView {}: {}", name, error.what());
      continue;
    }
    object->SetParent(holder ? *holder : GetObject());
    if (auto rect = object->Get<Rect>()) rect->Position = {};
    object->SetActive(true);
    if (!GameSetting::TouchEnabled) object->SetActive(false);  // the screen still follows the core
  }
}

// ---- One rendered frame

void GameManager::OnFrame() {
  if (!initialized_) return;
  VirtualInputManager::Update();
  int cap = ChooseSpeed();
  bool isPictureNew = RunCoreFrames(cap);
  ShowConnectionStat();
  if (isPictureNew) ShowPicture();
  CheckDisableAutoSleep();
}

/// Developers may let the game run ten times as fast. Returns the cap of core frames.
int GameManager::ChooseSpeed() {
  if (!GameSetting::DebugMenuEnabled) return MaxProcessFrame;
  bool isSkipping = Hid::IsKeyHeld(Key::H);
  if (isSkipping) {
    CoreFrame::PushKeyControl(Game::KaCtrl::CtrlTrialSpeedUp);
    CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMessSkip);
    Hid::GetInput().Button.Held |= Hid::GetBit(PadNameEnum::ButtonDown);
  }
  bool isFast = isSkipping || Hid::IsKeyHeld(Key::G) || Hid::Hold(PadNameEnum::ButtonZl);
  Time::Scale = isFast ? 10 : 1;
  return isFast ? 10 * MaxProcessFrame : MaxProcessFrame;
}

/// Returns whether the core has finished the frames that were due, and waits: only then may its picture be read. If a
/// frame takes the core long, the program continues to draw, and checks again in the next frame; a late picture is
/// shown at once.
bool GameManager::RunCoreFrames(int cap) {
  if (!IsCoreRunning()) return false;
  if (ResourceCache::IsLoading() || Downloader::IsBusy()) unicom_->ResetTimeout();
  bool wasLate = isCoreLate_;
  std::chrono::milliseconds timeout(wasLate ? Patience / 8 : Patience);
  double processedAt = lastProcessAt_;
  int count = GetProcessFrameCount(Time::Game, processedAt, cap);
  // One core frame always runs, even if none is due: after a long rendered frame, the next one may be short. It counts
  // as done, so that it doesn't run a second time once it would have been due.
  processedAt = std::max(processedAt, lastProcessAt_ + SecondPerFrame);
  for (int done = 0; done < count; ++done) {
    isCoreLate_ = !unicom_->OnUpdate(timeout);
    if (isCoreLate_) return false;
    if (!IsCoreRunning()) return false;
    lastProcessAt_ += SecondPerFrame;
    if (wasLate) return true;
  }
  lastProcessAt_ = processedAt;
  return true;
}

void GameManager::CatchUp(std::chrono::steady_clock::time_point end) {
  if (!initialized_) return;
  Scene::Guard(*this, "CatchUp", [&] {
    // Time that can't be made up for is dropped, as in every frame.
    lastProcessAt_ = std::max(lastProcessAt_, Time::Game - MaxProcessFrame * SecondPerFrame);
    while (IsCoreRunning() && (isCoreLate_ || IsBehind())) {
      auto remaining = std::chrono::floor<std::chrono::milliseconds>(end - std::chrono::steady_clock::now());
      if (remaining <= 0ms) return;
      isCoreLate_ = !unicom_->OnUpdate(remaining);
      if (isCoreLate_ || !IsCoreRunning()) return;
      lastProcessAt_ += SecondPerFrame;
      ShowPicture();
    }
  });
}

int GameManager::GetProcessFrameCount(double now, double& lastProcessAt, int cap) {
  double due = std::nearbyint((now - lastProcessAt) / SecondPerFrame);
  if (due <= cap) {
    cap = int(due);
    now = lastProcessAt + due * SecondPerFrame;
  }
  lastProcessAt = now;
  return ForceFrameSkip ? 2 : std::max(cap, 1);
}

void GameManager::ShowConnectionStat() {
  if (!unicom_ || Time::Real - lastReceiveLogAt_ < 1) return;
  lastReceiveLogAt_ = Time::Real;
  auto [count, size] = unicom_->GetStatistics();
  if (count > 0 && LogEnabled) Log::Info("Receive count={}, size={}, avg size={}", count, size, size / count);
}

void GameManager::ShowPicture() {
  DrawPicture(latestSpriteList_, latestDrawFrame_.get());
  for (auto& list : latestSpriteList_) list = nullptr;
  if (CameraManager::HasInstance()) CameraManager::Instance->GetPostEffect2D().GameUpdate();
}

void GameManager::DrawPicture(const SpriteLists& sprites, const Game::DrawFrame* frame) {
  if (SpriteManager::HasInstance()) SpriteManager::Instance->SetSprite(sprites);
  if (!frame) return;
  if (ModelManager::HasInstance()) ModelManager::Instance->DrawModel(*frame);
  if (BillboardManager::HasInstance()) BillboardManager::Instance->DrawBillboard(*frame);
  if (PolyManager::HasInstance()) PolyManager::Instance->DrawPoly(*frame);
  if (FontManager::HasInstance()) FontManager::Instance->DrawFont(*frame);
  if (CameraManager::HasInstance()) CameraManager::Instance->DrawFrame(*frame);
}

/// Whether messages advance by themselves, so that the player touches nothing.
static bool IsInAutoMode(const Game::UpdateFrame& frame) {
  if (!GameSetting::IsKa1) return Ka2State::IsAuto(frame) && Ka2State::IsMessageWindowOpen(frame);
  using namespace Ka1State;
  return IsAuto(frame) && (IsNormalWindowOpen(frame) || IsBlackWindowOpen(frame) || IsTrialWindowOpen(frame));
}

void GameManager::CheckDisableAutoSleep() {
  auto& views = GameViews::GetAll();
  auto& frame = CoreFrame::LastUpdateFrame;
  // Desktops don't count a pad's buttons as activity, so each press keeps the screen on for five minutes.
  secondsUntilPadIdle_ = Input::Now().PadButtons.any() ? 300 : secondsUntilPadIdle_ - Time::UnscaledStep;
  bool neverSleep = secondsUntilPadIdle_ > 0 || VideoManager::IsPlaying() ||
                    (IsCoreRunning() && frame && IsInAutoMode(*frame)) ||
                    std::any_of(views.begin(), views.end(), [](auto& entry) { return entry.View->KeepsScreenOn(); });
  if (std::exchange(neverSleep_, neverSleep) != neverSleep) Platform::Get().LetScreenSleep(!neverSleep);
}

// ---- One core frame

void GameManager::UpdateFrame(std::shared_ptr<const Game::UpdateFrame> frame) {
  auto request = std::make_shared<Game::UpdateFrameRequest>();
  request->CtrlList.resize(size_t(Game::KaCtrl::CtrlCount));
  CoreFrame::UpdateFrameRequest = request;
  ++CoreFrame::Number;
  VirtualInputManager::GameUpdate(*request);
  request->ShowCurtain = AppBrowser::IsCurtain();
  LogMode(*frame);
  resourceCleanup_.Update(*frame);

  for (auto& screen : GameViews::GetAll()) UpdateScreen(screen, *frame);
  ShowCurtains(*frame);

  request->TrialTimeOut = GameSetting::TrialTimeOut;
  request->TrialDead = GameSetting::TrialDead;
  request->TrialClear = GameSetting::TrialClear | std::exchange(GameSetting::TrialClearOnce, false);
  request->TrialImmortal = GameSetting::TrialImmortal;
  request->TrialInferenceDifficulty = GameSetting::TrialInferenceDifficulty;
  request->TrialActionDifficulty = GameSetting::TrialIActionDifficulty;
  WriteMessage(request);
  CoreFrame::LastUpdateFrame = std::move(frame);
}

/// A screen that fails doesn't stop the others. It may fail in every frame: the same error is logged once.
void GameManager::UpdateScreen(const GameViews::Entry& screen, const Game::UpdateFrame& frame) {
  try {
    screen.View->UpdateView(frame);
  } catch (const std::exception& error) {
    if (std::exchange(screenFailures_[screen.Name], error.what()) != error.what())
      Log::Write(LogLevel::Exception, screen.Name + ": " + error.what());
  }
}

void GameManager::LogMode(const Game::UpdateFrame& frame) {
  if (frame.LoopendMode == loopendMode_ && frame.FuncName == loopendFuncName_) return;
  if (ModeLogEnabled)
    Log::Info("UpdateFrame.LoopEndMode {}({})->{}({})", int(loopendMode_), loopendFuncName_, int(frame.LoopendMode),
              frame.FuncName);
  loopendMode_ = frame.LoopendMode;
  loopendFuncName_ = frame.FuncName;
}

void GameManager::ShowCurtains(const Game::UpdateFrame& frame) {
  auto& script = frame.ScriptCtr;
  bool isSurvival = (GameSetting::IsKa1 && frame.SurvivalTitle.Mode != 0) || script.GameMode != 0;
  int mode = script.SurvivalMode;
  AppBrowser::ShowCurtain(script.ShowCurtain);
  AppBrowser::ShowSurvivalCurtain(isSurvival && (mode == 100 || mode == 150 || (mode >= 200 && mode <= 299)));
  AppBrowser::ShowLapetteCurtain(frame.Ka2Progress.Mode == GameKa2::Ka2Progress::Mode::EprogressSceneLapetteMode);
}

void GameManager::SetLatestSpriteList(std::shared_ptr<const Game::SpriteList> list) {
  if (list->Kind < 0 || list->Kind > 1) throw std::out_of_range(fmt::format("there is no sprite list {}", list->Kind));
  latestSpriteList_[list->Kind] = std::move(list);
}

}  // namespace Kas
