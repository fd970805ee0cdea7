#include "ui/KaCursor.h"

#include "engine/async/Tween.h"
#include "engine/ui/Rect.h"

namespace Kas {

REGISTER(KaCursor);

void KaCursor::Move(Object& target, double seconds) {
  auto rect = target.Get<Rect>(),
       positionRect = target.GetInParent<Rect>();  // without a rectangle, the target is where its parent is
  if (!positionRect) return;
  auto start = GetRect().GetWorldPosition(), offset = positionRect->GetWorldPosition() - start;
  Tween::Run(*this, 0, 1, seconds, [this, start, offset](float progress) {
    GetRect().SetWorldPosition(start + offset * progress);
  }).OnComplete([this, rect] {
    if (rect) GetRect().SetFullSize(rect->GetFullSize());
  });
}

}  // namespace Kas
