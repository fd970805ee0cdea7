#pragma once

#include <optional>

#include "core/Singleton.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "ui/Browser.h"
#include "ui/FadingAlpha.h"
#include "ui/IGameView.h"
#include "ui/widgets/LanguageMarkers.h"

namespace Kas {

/// The frame around all pages and screens: a back, a menu and a log button, and curtains. Several layers
/// (AppBrowserState) decide which of them are visible, and each overrides those before it: the core's layer, those of
/// the active screens, the page's, the top window's, and a top level.
class AppBrowser : public MonoSingleton<AppBrowser>, public IPageListener {
 public:
  FIELD(Ref<Image>, BackgroundImage);  // behind the pages
  FIELD(Ref<Object>, ViewHolder);      // holds the screens that the core drives
  FIELD(Ref<Object>, BackButton);      // this and the other buttons each have a canvas group and a button
  FIELD(Ref<Object>, MenuButton);
  FIELD(Ref<Object>, HangingMenuButton);  // replaces MenuButton where there is no message window for that to stand on
  FIELD(Ref<UiButtonPrompt>, HangingMenuSign);
  FIELD(Ref<Object>, BacklogButton);
  FIELD(Ref<Canvas>, Tabs);                      // holds menu and log buttons; behind all screens while a book is open
  FIELD(Ref<Object>, PageHints, None);           // says on pages what a pad's buttons do; the core does so in its menus
  FIELD(Ref<CanvasGroup>, RectCurtain);          // for movies; on screens near 16:9, also replaces the other curtains
  FIELD(Ref<Object>, RectCurtainOfMovie, None);  // the part of RectCurtain that only movies need
  FIELD(Ref<CanvasGroup>, RectSurvivalCurtain);
  FIELD(Ref<CanvasGroup>, RectKa2SurvivalCurtain);
  FIELD(Ref<CanvasGroup>, RectLapetteCurtain);

  FIELD(float, SinkDepth, 0);  // how far menu and log buttons, which stand on the message window, sink as they fade

  SETTING(float, ButtonAlphaControlSpeed, 10);    // complete fades per second
  SETTING(float, ButtonAlphaControlDelay, 0.2f);  // seconds before a fade begins, so that short changes don't show

  METHOD(OnBackButtonClick);
  METHOD(OnMenuButtonClick);
  METHOD(OnBacklogButtonClick);

  // ---- For screens and the core. Without an AppBrowser in the scene, these only change the layers.

  /// Returns the action that sends the core a press of its back control.
  static const BackAction& DefaultBackAction();

  static Ref<Object> GetViewHolder() { return HasInstance() ? Instance->ViewHolder : None; }
  static void ShowCurtain(bool shouldShow);
  static void ShowSurvivalCurtain(bool shouldShow);
  static void ShowLapetteCurtain(bool shouldShow);
  static bool IsCurtain() { return stat_.ShowCurtain.Value; }
  /// Drops the wishes of screens that were destroyed: the back button's action calls its screen. Call this in the frame
  /// in which they are destroyed.
  static void ForgetScreens() { Redraw(); }

  static void ShowBackButton(BackAction action = nullptr);  // null: DefaultBackAction
  static void HideBackButton() { topLevel_.ShowBackButton = nullptr; }
  static void ReleaseBackButton() { topLevel_.ShowBackButton = Inherit; }
  static bool IsBackButton() { return stat_.ShowBackButton.Overrided && stat_.ShowBackButton.Value; }

  // Layers also decide whether a button can be pressed.
  static void EnableMenuButton(AppBrowserState& layer) { layer.MenuButtonEnabled = true; }
  static void DisableMenuButton(AppBrowserState& layer) { layer.MenuButtonEnabled = false; }
  static void EnableBacklogButton(AppBrowserState& layer) { layer.BacklogButtonEnabled = true; }
  static void DisableBacklogButton(AppBrowserState& layer) { layer.BacklogButtonEnabled = false; }

  static AppBrowserState& GetStatByTopLevel() { return topLevel_; }
  static AppBrowserState& GetStatByModal() { return modal_; }

  /// Fades an alpha to `maxAlpha` if `shouldShow`, else to 0. A fade begins a moment after `shouldShow` has changed
  /// (ButtonAlphaControlDelay). Returns whether the alpha has changed.
  static bool ControlAlpha(bool shouldShow, FadingAlpha& fade, float maxAlpha);

  // ---- For developers
  struct StateListItem {
    std::string Name;
    AppBrowserState State;
  };
  static std::vector<StateListItem> GetStateList();
  void DebugHideAllUI();

  void BeforeChange(const PageOption& shown) override;
  void AfterLoadPage(const PageOption& shown) override;
  void AfterActivate(const PageOption& shown) override;

  void Start() override;
  void Update() override;

 private:
  struct FadingButton {
    bool ShouldShow = false;
    FadingAlpha Shown;
    std::optional<float> OriginalY{};  // its position when fully visible
    void Fade(Object& button, float maxAlpha, float sinkDepth = 0);
  };

  void OnCreate() override;
  void OnRemove() override;
  static void Reset();
  static void Redraw();
  void Show();
  Ref<CanvasGroup> ChooseCurtain(Ref<CanvasGroup> current, const Ref<CanvasGroup>& modeCurtain) const;

  static inline AppBrowserState native_, page_, modal_, topLevel_;  // lowest first; screens' layers come after native_
  static inline AppBrowserState stat_;                              // all layers merged
  Ref<CanvasGroup> survivalCurtain_, lapetteCurtain_;               // none until first needed
  FadingButton back_, menu_, hangingMenu_, backlog_, pageHints_;
};

}  // namespace Kas
