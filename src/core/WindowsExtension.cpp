#include "core/WindowsExtension.h"

#include <cmath>

#include "engine/platform/Input.h"
#include "engine/platform/Window.h"

namespace Kas {

REGISTER(WindowsExtension);

void WindowsExtension::Start() {
  if (!AutoHideMouseCursor) return;
  position_ = Input::Now().MousePosition;
  Show(true);
}

/// Ignores slow movements. A fast one shows a hidden pointer again and starts the countdown, but doesn't restart a
/// countdown that is already running.
void WindowsExtension::Update() {
  if (!AutoHideMouseCursor) return;
  auto position = Input::Now().MousePosition, offset = position - std::exchange(position_, position);
  bool hasMoved = std::abs(offset.X) + std::abs(offset.Y) > 10;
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
