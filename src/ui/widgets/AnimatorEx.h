#pragma once

#include "engine/animation/Animator.h"

namespace Kas {

/// Waits for an animator's states. A wait also ends when the animator goes off or away.
struct AnimatorEx {
  /// Ends when the state is entered anew.
  static Task WaitState(Ref<Animator> self, std::string name) {
    while (IsOn(self) && self->IsInState(name)) co_await NextFrame();
    while (IsOn(self) && !self->IsInState(name)) co_await NextFrame();
  }
  static Task WaitTag(Ref<Animator> self, std::string name) {
    while (IsOn(self) && self->IsInTag(name)) co_await NextFrame();
    while (IsOn(self) && !self->IsInTag(name)) co_await NextFrame();
  }
  static Task WaitEnd(Ref<Animator> self) {
    do co_await NextFrame();
    while (IsOn(self) && !self->HasStateEnded());
  }

 private:
  static bool IsOn(const Ref<Animator>& self) { return self && self->GetObject().IsActiveInScene(); }
};

}  // namespace Kas
