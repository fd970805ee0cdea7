#include "ui/widgets/AnimatorExtension.h"

namespace Kas {

REGISTER(AnimatorExtension);

void AnimatorExtension::PlayAnimation() { isPlaying_ = true; }
void AnimatorExtension::OnFinishAnimation() { isPlaying_ = false; }

}  // namespace Kas
