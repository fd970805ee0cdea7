#include "ui/widgets/ZRotation.h"

#include "engine/async/Tween.h"
#include "engine/ui/Rect.h"

namespace Kas {

REGISTER(ZRotation);

bool ZRotation::StartRotation() {
  if (std::exchange(isRunning_, true)) return false;
  auto turn = [this](float angle) { GetRect().Rotation = angle; };
  Tween::Run(*this, 0, Flip ? -360.f : 360.f, Dulation, turn, Ease::Linear).SetEndless();
  return true;
}

}  // namespace Kas
