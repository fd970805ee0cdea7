#include "ui/widgets/AnimatorExtension.h"

#include "engine/animation/Animator.h"

namespace Kas {

REGISTER(AnimatorExtension);

void AnimatorExtension::PlayAnimation() { isPlaying_ = true; }
void AnimatorExtension::OnFinishAnimation() { isPlaying_ = false; }

void AnimatorExtension::Update() {
  if (!isPlaying_) return;
  auto animator = GetObject().Get<Animator>();
  if (animator && animator->HasStateEnded()) isPlaying_ = false;
}

}  // namespace Kas
