#include "core/WindowsExtension.h"

#include <cmath>

#include "engine/platform/Input.h"
#include "engine/platform/Window.h"

namespace Kas {

REGISTER(WindowsExtension);

void WindowsExtension::Start() {
  if (!AutoHideMouseCursor) return;
  place_ = Input::Now().MousePosition;
  Show(true);
}

/// A slow mouse counts as resting. One that is seen to move starts the countdown only when the pointer was hidden.
void WindowsExtension::Update() {
  if (!AutoHideMouseCursor) return;
  auto place = Input::Now().MousePosition, way = place - std::exchange(place_, place);
  bool hasMoved = std::abs(way.X) + std::abs(way.Y) > 10;
  if (hasMoved) {
    if (!isShown_) Show(true);
  } else if (isShown_ && (timeLeft_ -= Time::Step) < 0) {
    Show(false);
  }
}

void WindowsExtension::Show(bool isShown) {
  isShown_ = isShown;
  if (isShown) timeLeft_ = MouseCursorTime;
  if (Window::IsOpen()) Window::ShowPointer(isShown);
}

}  // namespace Kas
