#pragma once

#include <concepts>
#include <functional>
#include <utility>

namespace Kas {

struct MergeableGenericInherit {};
/// Leaves a value to the layers below: state.ShowMenuButton = Inherit;
inline constexpr MergeableGenericInherit Inherit;

/// A layer's wish for one value: it either overrides the layers below, or inherits from them.
template <class T>
struct Mergeable {
  Mergeable() = default;
  Mergeable(MergeableGenericInherit) {}
  Mergeable(bool isOverrided, T value) : Overrided(isOverrided), Value(std::move(value)) {}
  template <std::convertible_to<T> U>
  requires(!std::same_as<std::remove_cvref_t<U>, Mergeable>) Mergeable(U&& value)
      : Overrided(true), Value(std::forward<U>(value)) {}

  bool Overrided = false;
  T Value{};

  void Merge(const Mergeable& merging) {
    if (merging.Overrided) *this = merging;
  }
};

/// The action of the back button. An empty one hides the button.
using BackAction = std::function<void()>;

/// The wishes of one layer for the buttons and curtains around all screens.
struct AppBrowserState {
  Mergeable<BackAction> ShowBackButton;
  Mergeable<float> BackButtonAlpha;  // once the button has faded in
  Mergeable<bool> ShowMenuButton, ShowBacklogButton;
  Mergeable<bool> MenuButtonEnabled, BacklogButtonEnabled;  // false: can't be pressed, not even while still fading out
  Mergeable<bool> HangsMenuButton;  // shows AppBrowser::HangingMenuButton, at the top edge, instead of MenuButton
  Mergeable<bool> StartOpensMenu;   // the pad's Start opens the menu, as the usual button does something else
  Mergeable<bool> ShowCurtain, ShowSurvivalCurtain, ShowLapetteCurtain;

  /// Replaces the values that a higher layer overrides.
  void Merge(const AppBrowserState& merging);
  /// The lowest layer: no button, no curtain.
  static AppBrowserState GetDefault();
};

}  // namespace Kas
