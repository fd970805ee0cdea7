#include "ui/TapEffect.h"

#include <algorithm>

#include "engine/platform/Input.h"
#include "engine/ui/Rect.h"
#include "engine/ui/UiSpace.h"

namespace Kas {

REGISTER(TapEffect);
REGISTER(TapEffectManager);
REGISTER(KaCursor);
REGISTER(ZRotation);

void TapEffect::Init(PoolBehaviour& pool) {
  startAt_ = Time::Real;
  pool_ = pool;
}

void TapEffect::Update() {
  constexpr double lasting = 2;
  if (pool_ && Time::Real > startAt_ + lasting) pool_->Release(GetObject());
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

void KaCursor::Move(Object& target, double seconds) {
  auto rect = target.Get<Rect>();
  if (!rect) return;
  auto from = GetRect().GetWorldPosition(), way = rect->GetWorldPosition() - from;
  Tween::Run(*this, 0, 1, seconds, [this, from, way](float part) {
    GetRect().SetWorldPosition(from + way * part);
  }).OnComplete([this, rect] {
    if (rect) GetRect().SetFullSize(rect->GetFullSize());
  });
}

bool ZRotation::StartRotation() {
  if (std::exchange(isRunning_, true)) return false;
  auto turn = [this](float angle) { GetRect().Rotation = angle; };
  Tween::Run(*this, 0, Flip ? -360.f : 360.f, Dulation, turn, Ease::Linear).SetEndless();
  return true;
}

}  // namespace Kas
