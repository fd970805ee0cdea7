#pragma once

#include <concepts>
#include <functional>
#include <utility>

namespace Kas {

struct MergeableGenericInherit {};
/// Leaves an entry to the layers below: state.ShowMenuButton = Inherit;
inline constexpr MergeableGenericInherit Inherit;

/// A wish of one layer: it decides the value, or leaves it to the layers below.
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

/// What the back button does. An empty one hides the button.
using BackAction = std::function<void()>;

/// The wishes of one layer for the buttons and curtains around all screens.
struct AppBrowserState {
  Mergeable<BackAction> ShowBackButton;
  Mergeable<float> BackButtonAlpha;  // at most
  Mergeable<bool> ShowMenuButton, ShowBacklogButton;
  Mergeable<bool> MenuButtonEnabled, BacklogButtonEnabled;  // off: they can't be pressed, also while they fade
  Mergeable<bool> HangsMenuButton;  // from the upper edge, over a picture in which the player acts
  Mergeable<bool> StartOpensMenu;   // the button that does so elsewhere is for something else here
  Mergeable<bool> ShowCurtain, ShowSurvivalCurtain, ShowLapetteCurtain;

  /// Takes over what the layer above decides.
  void Merge(const AppBrowserState& merging);
  /// The lowest layer: no button, no curtain.
  static AppBrowserState GetDefault();
};

}  // namespace Kas
