#include "ui/widgets/TapEffect.h"

#include <algorithm>

#include "engine/platform/Input.h"
#include "engine/ui/Rect.h"
#include "engine/ui/UiSpace.h"

namespace Kas {

REGISTER(TapEffect);
REGISTER(TapEffectManager);

void TapEffect::Init(PoolBehaviour& pool) {
  startAt_ = Time::Real;
  pool_ = pool;
}

void TapEffect::Update() {
  constexpr double duration = 2;
  if (pool_ && Time::Real > startAt_ + duration) pool_->Release(GetObject());
}

void TapEffectManager::Update() {
  auto& touches = Input::Now().Touches;
  auto touch = std::find_if(touches.begin(), touches.end(), [](auto& each) { return each.Phase != TouchPhase::Ended; });
  bool isPressed = touch != touches.end();
  if (isPressed && !pushed_) {
    auto& effect = *Pool->Create().Get<TapEffect>();
    effect.Init(*Pool);
    effect.GetRect().SetWorldPosition(UiSpace::FromScreen(touch->Position));
  }
  pushed_ = isPressed;
}

}  // namespace Kas
