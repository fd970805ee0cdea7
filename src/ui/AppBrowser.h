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

/// The frame around all pages and screens: a back, a menu and a backlog button, and curtains. Layers of wishes say what
/// is seen of it: the core's, those of the active screens, of the page, of the top window, and one above them all.
class AppBrowser : public MonoSingleton<AppBrowser>, public IPageListener {
 public:
  FIELD(Ref<Image>, BackgroundImage);  // behind the pages
  FIELD(Ref<Object>, ViewHolder);      // holds the screens that the core drives
  FIELD(Ref<Object>, BackButton);      // each with a canvas group and a button
  FIELD(Ref<Object>, MenuButton);
  FIELD(Ref<Object>, HangingMenuButton);  // takes its place over pictures in which the player acts
  FIELD(Ref<UiHandSign>, HangingMenuSign);
  FIELD(Ref<Object>, BacklogButton);
  FIELD(Ref<Canvas>, Tabs);                      // holds these three, and lies below all screens while a book is open
  FIELD(Ref<Object>, PageHints, None);           // tell a pad's buttons, where the core tells them for its own lists
  FIELD(Ref<CanvasGroup>, RectCurtain);          // also that of camps and small games, on nearly the game's shape
  FIELD(Ref<Object>, RectCurtainOfMovie, None);  // what it has for movies alone
  FIELD(Ref<CanvasGroup>, RectSurvivalCurtain);
  FIELD(Ref<CanvasGroup>, RectKa2SurvivalCurtain);
  FIELD(Ref<CanvasGroup>, RectLapetteCurtain);

  FIELD(float, SinkDepth, 0);  // of menu and log, which stand on the message window, while they go

  SETTING(float, ButtonAlphaControlSpeed, 10);    // full fades in a second
  SETTING(float, ButtonAlphaControlDelay, 0.2f);  // seconds for which a wish must hold before anything moves

  METHOD(OnBackButtonClick);
  METHOD(OnMenuButtonClick);
  METHOD(OnBacklogButtonClick);

  // ---- What screens and the core say and ask. Without a frame around them, only the layers are written.

  /// Tells the core that the player wants to go back.
  static const BackAction& DefaultBackAction();

  static Ref<Object> GetViewHolder() { return HasInstance() ? Instance->ViewHolder : None; }
  static void ShowCurtain(bool isWished);
  static void ShowSurvivalCurtain(bool isWished);
  static void ShowLapetteCurtain(bool isWished);
  static bool IsCurtain() { return stat_.ShowCurtain.Value; }

  static void ShowBackButton(BackAction action = nullptr);  // none: the default one
  static void HideBackButton() { topLevel_.ShowBackButton = nullptr; }
  static void ReleaseBackButton() { topLevel_.ShowBackButton = Inherit; }
  static bool IsBackButton() { return stat_.ShowBackButton.Overrided && stat_.ShowBackButton.Value; }

  // Whether they can be pressed is a wish of a layer, too.
  static void EnableMenuButton(AppBrowserState& layer) { layer.MenuButtonEnabled = true; }
  static void DisableMenuButton(AppBrowserState& layer) { layer.MenuButtonEnabled = false; }
  static void EnableBacklogButton(AppBrowserState& layer) { layer.BacklogButtonEnabled = true; }
  static void DisableBacklogButton(AppBrowserState& layer) { layer.BacklogButtonEnabled = false; }

  static AppBrowserState& GetStatByTopLevel() { return topLevel_; }
  static AppBrowserState& GetStatByModal() { return modal_; }

  /// Moves an alpha to 0 or the most allowed once a wish has held for a moment. True when the alpha has changed.
  static bool ControlAlpha(bool isWished, FadingAlpha& fade, float maxAlpha);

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
    bool IsWished = false;
    FadingAlpha Shown;
    std::optional<float> Height{};  // while it is seen in full
    void Fade(Object& button, float maxAlpha, float sinkDepth = 0);
  };

  void OnCreate() override;
  void OnRemove() override;
  static void Reset();
  static void Redraw();
  void Show();
  Ref<CanvasGroup> ChooseCurtain(Ref<CanvasGroup> old, const Ref<CanvasGroup>& other) const;

  static inline AppBrowserState native_, page_, modal_, topLevel_;  // from below; the screens' are above the first
  static inline AppBrowserState stat_;                              // what they come to
  Ref<CanvasGroup> survivalCurtain_, lapetteCurtain_;               // none until the first wish
  FadingButton back_, menu_, hangingMenu_, backlog_, pageHints_;
};

}  // namespace Kas
