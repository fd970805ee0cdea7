#include "ui/ScreenLocker.h"

#include "content/ResourceCache.h"
#include "engine/Log.h"
#include "engine/scene/Scene.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "input/Hid.h"
#include "input/VirtualInputManager.h"
#include "ui/AppBrowser.h"

namespace Kas {

REGISTER(ScreenLocker);

// ---- Locks

void ScreenLocker::Lock() {
  if (!HasInstance()) return;
  int& count = Instance->lockCount_;
  if (LogEnabled) Log::Info("ScreenLocker +Lock {}", count);
  if (count++ == 0) EventSystem::SetEnabled(false);
}

void ScreenLocker::Unlock() {
  if (!HasInstance()) return;
  int& count = Instance->lockCount_;
  if (count == 0) return Log::Error("ScreenLocker: unlocked more often than locked");
  --count;
  if (LogEnabled) Log::Info("ScreenLocker -Unlock {}", count);
  if (count == 0) EventSystem::SetEnabled(true);
}

void ScreenLocker::OnRemove() {
  if (Instance == Ref<ScreenLocker>(*this)) EventSystem::SetEnabled(true);
  MonoSingleton::OnRemove();
}

bool ScreenLocker::IsLocked() {
  return HasInstance() && (Instance->lockCount_ > 0 || (GetTop() && !GetTop()->Info.Target));
}
int ScreenLocker::ModelCount() { return HasInstance() ? int(Instance->modals_.size()) : 0; }

// ---- Windows

Promise<ScreenLocker::ModalInfo> ScreenLocker::Modal(Ref<Object> window, std::optional<Option> option) {
  if (!option) option = window ? Option::Modal() : Option::None();
  return Instance->Open(window, *option);
}

Promise<ScreenLocker::ModalInfo> ScreenLocker::Open(Ref<Object> window, Option option) {
  auto& barrier = Barrier->Copy(*WindowTop);
  barrier.Name = "ScreenBarrier";
  barrier.Get<Image>()->Color = option.FilterColor;
  barrier.SetActive(true);

  ModalInfo info{.Option = option, .Obj = barrier, .Target = window};
  if (option.RestoredObject) option.RestoredObject->Interactable = false;
  Promise<ModalInfo> onClose;
  modals_.push_back({info, onClose});
  EventSystem::OpenWindow(window ? window : barrier);
  if (!window) return onClose;

  window->SetParent(*WindowTop);
  if (auto rect = window->Get<Rect>()) {
    if (option.PlacementPlannedSite) rect->SetWorldPosition(option.PlacementPlannedSite->GetWorldPosition());
    else rect->Position = {};
  }
  window->SetActive(true);
  if (auto handler = window->Get<IModalEventHandler>()) handler->OnModalOpen();
  return onClose;
}

void ScreenLocker::Unmodal(Ref<Object> window) {
  if (!GetTop()) return Log::Error("too much ScreenLocker.Unlock() called.");
  auto& target = GetTop()->Info.Target;
  if (target && window && window != target) Log::Warning("Invalid Unmodal {} {}", target->Name, window->Name);
  Instance->Close(false);
}

void ScreenLocker::UnlockAll() {
  while (GetTop()) Instance->Close(true);
}

void ScreenLocker::Close(bool isDiscarded) {
  Hid::ClearButtonPushed();  // so that the press that closed the window has no other effect
  auto window = modals_.back();
  auto& info = window.Info;
  modals_.pop_back();
  info.IsDiscarded = isDiscarded;
  if (info.Target) {
    auto& object = *info.Target;
    if (auto handler = object.Get<IModalEventHandler>())
      Scene::Guard(*this, "OnModalClose", [&] { handler->OnModalClose(); });
    object.Destroy();
  }
  if (info.Option.RestoredObject) info.Option.RestoredObject->Interactable = true;
  info.Obj->Destroy();
  EventSystem::RestoreFocus();
  AppBrowser::GetStatByModal().ShowBackButton = Inherit;
  window.OnClose.Resolve(info);
}

void ScreenLocker::OnBarrierClick() {
  if (IsShowBackButton()) Unmodal();
}

Promise<ScreenLocker::ModalInfo> ScreenLocker::WaitForTap() {
  return ResourceCache::Create("system/WaitForTap").Then([](const Ref<Object>& window) {
    return Modal(window, Option::None());
  });
}

// ---- The back key

ScreenLocker::BackKeyHandler ScreenLocker::PushBackKeyHandler(std::function<void()> handler) {
  return Instance->backKeyHandlers_.emplace_back(std::make_shared<std::function<void()>>(std::move(handler)));
}

void ScreenLocker::PopBackKeyHandler(const BackKeyHandler& handler) {
  auto& handlers = Instance->backKeyHandlers_;
  if (handlers.empty()) throw std::logic_error("too many pops back key handler");
  if (std::erase(handlers, handler) == 0) Log::Error("not match back key handler");
}

bool ScreenLocker::IsBackPressed() {
  return !EventSystem::IsInputCaptured() && VirtualInputManager::IsPressed(VirtualInputManager::UiButton::Back);
}

void ScreenLocker::Update() {
  while (GetTop() && GetTop()->IsLost()) Close(true);
  if (!IsBackPressed() || IsLocked()) return;
  if (auto* top = GetTop(); top && EventSystem::IsInScope(*top->Info.Target)) {  // otherwise something covers it
    if (auto handler = top->Info.Target->Get<IModalEventHandler>()) handler->OnModalBackKeyPushed();
  } else if (backKeyHandlers_.empty()) {
    Log::Info("no back key handler registered in ScreenLocker");
  } else {
    auto handler = backKeyHandlers_.back();
    (*handler)();
  }
}

}  // namespace Kas
