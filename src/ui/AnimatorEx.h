#pragma once

#include "engine/animation/Animator.h"

namespace Kas {

/// Waits for an animator's states.
namespace AnimatorEx {

/// Ends when the state is entered anew.
inline Task WaitState(Ref<Animator> self, std::string name) {
  while (self && self->IsInState(name)) co_await NextFrame();
  while (self && !self->IsInState(name)) co_await NextFrame();
}
inline Task WaitTag(Ref<Animator> self, std::string name) {
  while (self && self->IsInTag(name)) co_await NextFrame();
  while (self && !self->IsInTag(name)) co_await NextFrame();
}
inline Task WaitEnd(Ref<Animator> self) {
  do co_await NextFrame();
  while (self && self->GetObject().IsActiveInScene() && !self->HasStateEnded());
}

}  // namespace AnimatorEx

}  // namespace Kas
