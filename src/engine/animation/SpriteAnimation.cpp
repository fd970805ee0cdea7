#include "engine/animation/SpriteAnimation.h"

namespace Kas {

REGISTER(SpriteAnimation);

void SpriteAnimation::Start() { curTime_ = InitialAnimation; }

void SpriteAnimation::Update() {
  if (Sprites.empty()) return;
  curTime_ += Time::Step * double(AnimationSpeed) * double(Sprites.size());
  GetObject().Get<Image>()->Sprite = Sprites[size_t(std::max(curTime_, 0.0)) % Sprites.size()];
}

}  // namespace Kas
