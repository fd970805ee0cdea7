#pragma once

#include <optional>

#include "core/Singleton.h"
#include "engine/async/Promise.h"
#include "engine/scene/Palette.h"
#include "engine/ui/CanvasGroup.h"

namespace Kas {

/// Decides whether taps and the back key reach the screens. It counts locks, and manages the windows that are open in
/// front of everything. Each window has a barrier behind it, which catches all taps outside the window.
class ScreenLocker : public MonoSingleton<ScreenLocker> {
 public:
  struct Option {
    Color FilterColor{0, 0, 0, 0};      // of the barrier
    Ref<Rect> PlacementPlannedSite{};   // where the window stands; none: in the middle
    Ref<CanvasGroup> RestoredObject{};  // disabled as long as the window is open
    bool ShowBackButton = false;        // the back button and a tap outside the window both close it

    static Option None() { return {}; }
    static Option Modal() { return {.FilterColor = Palette::Read("Dim")}; }
  };
  struct ModalInfo {
    ScreenLocker::Option Option{};
    Ref<Object> Obj{};         // the barrier
    Ref<Object> Target{};      // the window
    bool IsDiscarded = false;  // the player didn't close it: its page did, or something destroyed it
  };
  /// For windows that want to be notified of these events.
  class IModalEventHandler {
   public:
    virtual void OnModalOpen() {}
    virtual void OnModalClose() {}
    virtual void OnModalBackKeyPushed() {}

   protected:
    ~IModalEventHandler() = default;
  };

  SETTING(bool, LogEnabled, false);
  FIELD(Ref<Object>, WindowTop);
  FIELD(Ref<Object>, Barrier);  // copied for each window

  METHOD(OnBarrierClick);

  /// Each Lock needs one Unlock. A task should unlock in a Finally, which runs however the task ends.
  static void Lock();
  static void Unlock();

  /// Opens a window or, without one, only blocks taps until Unmodal. The promise is resolved when that ends.
  static Promise<ModalInfo> Modal(Ref<Object> window = Kas::None, std::optional<Option> option = {});
  /// Closes the top window, and destroys it. If that isn't the given one, a warning is logged.
  static void Unmodal(Ref<Object> window = Kas::None);
  /// Closes all windows, the newest first. Locks stay.
  static void UnlockAll();
  /// Blocks everything else until the player taps anywhere. The promise is resolved then.
  static Promise<ModalInfo> WaitForTap();

  using BackKeyHandler = std::shared_ptr<std::function<void()>>;
  /// The newest handler gets the back key, unless a window is open. Pass the returned value to PopBackKeyHandler.
  static BackKeyHandler PushBackKeyHandler(std::function<void()> handler);
  static void PopBackKeyHandler(const BackKeyHandler& handler);
  static bool IsBackPressed();  // in this frame

  static bool IsLocked();
  static bool HasModal() { return GetTop() && GetTop()->Info.Target; }
  static bool IsShowBackButton() { return HasModal() && GetTop()->Info.Option.ShowBackButton; }
  static int ModelCount();
  static bool IsTop(const Object& window) { return HasModal() && &*GetTop()->Info.Target == &window; }

  void Update() override;

 private:
  struct Window {
    ModalInfo Info;
    Promise<ModalInfo> OnClose;
    bool IsLost() const { return HasTarget && !Info.Target; }  // something else has destroyed the window
    bool HasTarget = bool(Info.Target);
  };
  static const Window* GetTop() {
    return HasInstance() && !Instance->modals_.empty() ? &Instance->modals_.back() : nullptr;
  }
  void OnRemove() override;
  Promise<ModalInfo> Open(Ref<Object> window, Option option);
  void Close(bool isDiscarded);

  int lockCount_ = 0;
  std::vector<Window> modals_;
  std::vector<BackKeyHandler> backKeyHandlers_;
};

/// Keeps input locked until the promise has settled, either way.
template <class T>
Promise<T> WithScreenLock(const Promise<T>& promise) {
  ScreenLocker::Lock();
  Promise<T> unlocked;
  if constexpr (std::is_void_v<T>) {
    unlocked = promise.Then([] { ScreenLocker::Unlock(); });
  } else {
    unlocked = promise.Then([](const T& value) {
      ScreenLocker::Unlock();
      return value;
    });
  }
  return unlocked.Catch([](const std::exception&) -> T {
    ScreenLocker::Unlock();
    throw;
  });
}

}  // namespace Kas
