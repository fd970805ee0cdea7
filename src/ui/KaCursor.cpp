#include "ui/KaCursor.h"

#include "engine/async/Tween.h"
#include "engine/ui/Rect.h"

namespace Kas {

REGISTER(KaCursor);

void KaCursor::Move(Object& target, double seconds) {
  auto rect = target.Get<Rect>(),
       place = target.GetAbove<Rect>();  // without a rectangle it stands where its parent does
  if (!place) return;
  auto from = GetRect().GetWorldPosition(), way = place->GetWorldPosition() - from;
  Tween::Run(*this, 0, 1, seconds, [this, from, way](float part) {
    GetRect().SetWorldPosition(from + way * part);
  }).OnComplete([this, rect] {
    if (rect) GetRect().SetFullSize(rect->GetFullSize());
  });
}

}  // namespace Kas
