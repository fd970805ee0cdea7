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

/// A page switch under way. A hook that fails costs only itself; the first error is kept for the end.
struct Browser::Switch {
  Page::Option Shown, Left;
  Page::Option Post;  // the upper one of the two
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
  bool isCovered = ScreenLocker::IsLocked() || ScreenLocker::HasModal() || EventSystem::IsReserved();
  return page && page->GetObject().Get<EmptyPage>() && !isCovered;
}

void Browser::OnCreate() {
  MonoSingleton::OnCreate();
  Fader->GetObject().SetActive(true);
}

// ---- A page switch

/// Without a next page it goes back.
Task Browser::Navigate(Page::Option next, std::any result, Promise<bool> done) {
  while (isSwitching_) co_await NextFrame();
  if (!next && !MayGoBack()) {
    done.Resolve(false);
    co_return;
  }
  isSwitching_ = true;
  auto way = latest_ = std::make_shared<Switch>();
  way->IsBack = !next;
  way->Left = history_.empty() ? nullptr : history_.back();
  way->Shown = next ? next : history_.end()[-2];
  way->Post = next ? next : way->Left;
  way->Shown->IsBack = way->IsBack;
  way->Shown->BackResult = std::move(result);
  Log::Info("{}", Marker::D(next ? "ページを移動 {0}" : "ページを移動(Back) {0}").Format({way->Shown->Uri}).Text());

  ScreenLocker::Lock();
  co_await Await(Leave(way), way);
  if (way->Post->Fade && !way->Post->NoFadein) {
    auto uncovered = FadeIn(1);
    co_await AsWait(uncovered);
  }
  isSwitching_ = false;
  ScreenLocker::Unlock();
  co_await Await(Finish(way), way);

  if (!way->Error) {
    done.Resolve(true);
    co_return;
  }
  if (way->Post->Fade && way->Post->NoFadein) FadeIn(1);  // whoever wanted to do it may never come to it
  done.Reject(way->Error);
}

bool Browser::MayGoBack() {
  if (history_.size() < 2) return false;
  bool letsGo = true;
  if (auto page = GetCurrentWindow())
    Scene::Guard(*page, "OnBackKeyPushed", [&] { letsGo = page->OnBackKeyPushed(history_.back()); });
  return letsGo;
}

/// Keeps an error for the end. What ends because its page has already gone on to the next isn't one.
Task Browser::Await(Task task, Switching way) {
  try {
    co_await std::move(task);
  } catch (...) {
    if (way == latest_) way->KeepError();
  }
}

/// Takes the old page away, and then enters the new one.
Task Browser::Leave(Switching way) {
  auto& post = *way->Post;
  if (post.Fade) {
    auto covered = FadeOut(1, {post.FadeColor});
    co_await AsWait(covered);
  }
  if (way->Shown->DelayTime > 0) co_await Seconds(way->Shown->DelayTime);
  ScreenLocker::UnlockAll();
  if (!post.IsPushState && currentPage_) {
    Task leaving;
    if (auto page = GetCurrentWindow()) way->Try([&] { leaving = page->OnDeactivatePage(); });
    if (leaving) co_await Await(std::move(leaving), way);
    currentPage_->Destroy();
  }

  if (way->IsBack) history_.pop_back();
  else {
    if (way->Shown->ClearHistory) history_.clear();
    history_.push_back(way->Post);
  }
  Listener->BeforeChange(*way->Shown);
  auto page = GetCurrentWindow();
  if (page) way->Try([&] { page->OnSaveState(way->Left); });
  if (!post.IsPushState) co_await Enter(way);
  else if (page) way->Try([&] { page->OnChangeState(way->Shown); });
}

Task Browser::Enter(Switching way) {
  auto& shown = way->Shown;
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
    way->Try([&] { loading = page->OnLoadPage(shown); });
    if (loading) co_await Await(std::move(loading), way);
    way->Try([&] { page->OnStartPage(shown); });
    way->Try([&] { page->OnChangeState(shown); });
    Listener->AfterLoadPage(*shown);
  }
  currentPage_->SetActive(true);
  if (page) way->Try([&] { page->OnActivatePage(shown); });
}

/// By now the page may itself have gone on to the next.
Task Browser::Finish(Switching way) {
  auto page = GetCurrentWindow();
  Task working;
  if (page) way->Try([&] { working = page->AfterActivate(way->Shown); });
  if (working) co_await Await(std::move(working), way);
  if (way == latest_) Listener->AfterActivate(*way->Shown);
  working = {};
  if (page) way->Try([&] { working = page->OnFinishGoTo(way->Shown); });
  if (working) co_await Await(std::move(working), way);
}

}  // namespace Kas
