#include "ui/Browser.h"

#include "content/ResourceCache.h"
#include "core/Marker.h"
#include "engine/Log.h"
#include "engine/scene/Scene.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Rect.h"
#include "protocol/Handlers.h"
#include "protocol/game/Link.h"
#include "ui/ScreenLocker.h"

namespace Kas {

REGISTER(Browser);

static const bool onBrowserGoto = Handlers::On<Game::BrowserGoto>([](auto& message) { Browser::GoTo(message.Url); });

/// A page switch that is in progress. A hook that fails doesn't stop the others; the first error is reported at the
/// end.
struct Browser::Switch {
  Page::Option Shown, Previous;
  Page::Option Upper;  // the page in front of the other; its fade options and IsPushState apply
  bool IsBack = false;
  std::exception_ptr Error;

  template <class Call>
  void Try(Call call) {
    try {
      call();
    } catch (...) {
      KeepError();
    }
  }
  void KeepError() {
    if (!Error) Error = std::current_exception();
  }
};

// ---- What others call

Promise<> Browser::GoTo(const std::string& path, PageOption option) {
  option.SetAddress(path);
  Promise<bool> done;
  Instance->Run(Instance->Navigate(std::make_shared<PageOption>(std::move(option)), {}, done));
  return done.Then([] {});
}

Promise<> Browser::PushState(const std::string& path, PageOption option) {
  option.IsPushState = true;
  return GoTo(path, std::move(option));
}

Promise<bool> Browser::Back(std::any result) {
  Promise<bool> done;
  Instance->Run(Instance->Navigate(nullptr, std::move(result), done));
  return done;
}

Promise<bool> Browser::BackToPage(const std::string& path) {
  Instance->RemoveHistorySincePath(path);
  return Back();
}

void Browser::RemoveHistorySincePath(std::string path) {
  if (path.starts_with('/')) path.erase(0, 1);
  while (history_.size() > 2) {
    auto below = history_.end() - 2;
    Log::Info("{}", (*below)->GetPath());
    if ((*below)->GetPath() == path) break;
    history_.erase(below);
  }
}

Promise<> Browser::FadeOut(float seconds, const Kas::Fader::Option& option) {
  return Instance->Fader->FadeOut(seconds / FadeSpeed, option);
}
Promise<> Browser::FadeIn(float seconds) { return Instance->Fader->FadeIn(seconds / FadeSpeed); }

bool Browser::IsInGame() {
  auto page = HasInstance() ? Instance->GetCurrentWindow() : None;
  bool isCovered = ScreenLocker::IsLocked() || ScreenLocker::HasModal() || EventSystem::IsInputCaptured();
  return page && page->GetObject().Get<EmptyPage>() && !isCovered;
}

void Browser::OnCreate() {
  MonoSingleton::OnCreate();
  Fader->GetObject().SetActive(true);
}

// ---- A page switch

/// Switches to the next page or, without one, back to the previous page.
Task Browser::Navigate(Page::Option next, std::any result, Promise<bool> done) {
  while (isSwitching_) co_await NextFrame();
  if (!next && !MayGoBack()) {
    done.Resolve(false);
    co_return;
  }
  isSwitching_ = true;
  auto pageSwitch = latest_ = std::make_shared<Switch>();
  pageSwitch->IsBack = !next;
  pageSwitch->Previous = history_.empty() ? nullptr : history_.back();
  pageSwitch->Shown = next ? next : history_.end()[-2];
  pageSwitch->Upper = next ? next : pageSwitch->Previous;
  pageSwitch->Shown->IsBack = pageSwitch->IsBack;
  pageSwitch->Shown->BackResult = std::move(result);
  Log::Info("{}",
            Marker::D(next ? "ページを移動 {0}" : "ページを移動(Back) {0}").Format({pageSwitch->Shown->Uri}).Text());

  ScreenLocker::Lock();
  co_await Await(Leave(pageSwitch), pageSwitch);
  if (pageSwitch->Upper->Fade && !pageSwitch->Upper->NoFadein) {
    auto fadeIn = FadeIn(1);
    co_await AsWait(fadeIn);
  }
  isSwitching_ = false;
  ScreenLocker::Unlock();
  co_await Await(Finish(pageSwitch), pageSwitch);

  if (!pageSwitch->Error) {
    done.Resolve(true);
    co_return;
  }
  if (pageSwitch->Upper->Fade && pageSwitch->Upper->NoFadein)
    FadeIn(1);  // the page should have done that, but may have failed
  done.Reject(pageSwitch->Error);
}

bool Browser::MayGoBack() {
  if (history_.size() < 2) return false;
  bool isAllowed = true;
  if (auto page = GetCurrentWindow())
    Scene::Guard(*page, "OnBackKeyPushed", [&] { isAllowed = page->OnBackKeyPushed(history_.back()); });
  return isAllowed;
}

/// Waits for a task, and keeps its error for the end. Once a newer switch has begun, errors are ignored: they only mean
/// that the page is gone.
Task Browser::Await(Task task, SwitchPtr pageSwitch) {
  try {
    co_await std::move(task);
  } catch (...) {
    if (pageSwitch == latest_) pageSwitch->KeepError();
  }
}

/// Closes the old page, and then enters the new one.
Task Browser::Leave(SwitchPtr pageSwitch) {
  auto& upper = *pageSwitch->Upper;
  if (upper.Fade) {
    auto fadeOut = FadeOut(1, {upper.FadeColor});
    co_await AsWait(fadeOut);
  }
  if (pageSwitch->Shown->DelayTime > 0) co_await Seconds(pageSwitch->Shown->DelayTime);
  ScreenLocker::UnlockAll();
  if (!upper.IsPushState && currentPage_) {
    Task leaving;
    if (auto page = GetCurrentWindow()) pageSwitch->Try([&] { leaving = page->OnDeactivatePage(); });
    if (leaving) co_await Await(std::move(leaving), pageSwitch);
    currentPage_->Destroy();
  }

  if (pageSwitch->IsBack) history_.pop_back();
  else {
    if (pageSwitch->Shown->ClearHistory) history_.clear();
    history_.push_back(pageSwitch->Upper);
  }
  Listener->BeforeChange(*pageSwitch->Shown);
  auto page = GetCurrentWindow();
  if (page) pageSwitch->Try([&] { page->OnSaveState(pageSwitch->Previous); });
  if (!upper.IsPushState) co_await Enter(pageSwitch);
  else if (page) pageSwitch->Try([&] { page->OnChangeState(pageSwitch->Shown); });
}

Task Browser::Enter(SwitchPtr pageSwitch) {
  auto& shown = pageSwitch->Shown;
  auto path = shown->GetPath();
  auto created = ResourceCache::Create(path.substr(path.rfind('/') + 1));
  if (!created.IsResolved()) co_await AsWait(created);
  currentPage_ = created.GetValue();
  currentPage_->SetParent(*PageRoot);
  if (auto rect = currentPage_->Get<Rect>()) rect->Position = {};

  auto page = GetCurrentWindow();
  if (page && !page->GetObject().Get<EmptyPage>()) EventSystem::OpenPage(currentPage_);
  if (page) {
    Task loading;
    pageSwitch->Try([&] { loading = page->OnLoadPage(shown); });
    if (loading) co_await Await(std::move(loading), pageSwitch);
    pageSwitch->Try([&] { page->OnStartPage(shown); });
    pageSwitch->Try([&] { page->OnChangeState(shown); });
    Listener->AfterLoadPage(*shown);
  }
  currentPage_->SetActive(true);
  if (page) pageSwitch->Try([&] { page->OnActivatePage(shown); });
}

/// Runs the last hooks. Meanwhile, the page may already have started the next switch.
Task Browser::Finish(SwitchPtr pageSwitch) {
  auto page = GetCurrentWindow();
  Task working;
  if (page) pageSwitch->Try([&] { working = page->AfterActivate(pageSwitch->Shown); });
  if (working) co_await Await(std::move(working), pageSwitch);
  if (pageSwitch == latest_) Listener->AfterActivate(*pageSwitch->Shown);
  working = {};
  if (page) pageSwitch->Try([&] { working = page->OnFinishGoTo(pageSwitch->Shown); });
  if (working) co_await Await(std::move(working), pageSwitch);
}

}  // namespace Kas
