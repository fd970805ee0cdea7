#include "input/TouchAreaHandler.h"

#include <cmath>

namespace Kas {

REGISTER(TouchAreaHandler);

void TouchAreaHandler::Created() {
  if (!TouchArea) TouchArea = GetObject().Get<Kas::TouchArea>();
}

bool TouchAreaHandler::IsDraged() const {
  auto& delta = TouchArea->DragDelta;
  return TouchArea->Pushed && std::hypot(delta.X, delta.Y) >= TouchArea->FlickThresholdLength;
}

void TouchAreaHandler::Update() {
  bool isHeld = TouchArea->Pushed;
  bool isNew = isHeld && (!pushing_ || TouchArea->PressCount != pressCount_);
  if (pushing_ && (!isHeld || isNew)) {
    if (!isDragging_ && !hasLongTapped_ && !TouchArea->WasCancelled) IsTaped.Trigger();
    isDragging_ = hasLongTapped_ = false;
  }
  if (isNew) {
    IsPushed.Trigger();
    pressCount_ = TouchArea->PressCount;
  }
  pushing_ = isHeld;
  if (isHeld) {
    isDragging_ |= TouchArea->DragDelta != Vector2{};
    hasLongTapped_ |= IsLongTapping();
  }
  PrevPosition = isHeld ? TouchArea->PrevPosition : Vector2{};
}

}  // namespace Kas
