#pragma once

#include <algorithm>

#include "engine/animation/Animator.h"

namespace Kas {

/// Waits for an animator's states. A wait also ends when the animator is disabled or destroyed, or has no such state.
struct AnimatorEx {
  /// Waits until the state is entered the next time, even if it is left at once.
  static Task WaitState(Ref<Animator> self, std::string name) {
    if (!self || !self->States->Find(name)) co_return;
    int entries = self->CountEntries(name);
    while (IsOn(self) && self->CountEntries(name) == entries) co_await NextFrame();
  }
  /// Waits until a state with this tag is entered the next time.
  static Task WaitTag(Ref<Animator> self, std::string name) {
    while (IsOn(self) && self->IsInTag(name)) co_await NextFrame();
    while (IsOn(self) && HasTag(*self, name) && !self->IsInTag(name)) co_await NextFrame();
  }
  /// Waits until the current state has ended. Triggers that were just set take effect first.
  static Task WaitEnd(Ref<Animator> self) {
    do co_await NextFrame();
    while (IsOn(self) && !self->HasStateEnded());
  }

 private:
  static bool HasTag(const Animator& self, std::string_view name) {
    auto& states = self.States->States;
    return std::any_of(states.begin(), states.end(), [&](auto& state) { return state.Tag == name; });
  }
  static bool IsOn(const Ref<Animator>& self) { return self && self->GetObject().IsActiveInScene(); }
};

}  // namespace Kas
