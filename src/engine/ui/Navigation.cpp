#include <utility>

#include "engine/platform/Input.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/HeldMove.h"

namespace Kas {

static constexpr size_t padSubmit = 1, padCancel = 0, padUp = 11, padDown = 12, padLeft = 13, padRight = 14;

static Vector2 GetHeldWay() {
  auto& input = Input::Now();
  auto axis = [&](Key low, Key high, size_t lowButton, size_t highButton, float stick) {
    bool isLow = input.IsHeld(low) || input.PadButtons[lowButton] || stick < -0.6f;
    bool isHigh = input.IsHeld(high) || input.PadButtons[highButton] || stick > 0.6f;
    return float(isHigh) - float(isLow);
  };
  return {axis(Key::Left, Key::Right, padLeft, padRight, input.PadAxes[0]),
          axis(Key::Down, Key::Up, padDown, padUp, -input.PadAxes[1])};
}

void EventSystem::Navigate() {
  if (Module) return Module->Process();
  static HeldMove move;
  static Vector2 wayBefore;
  static std::bitset<25> buttonsBefore;
  auto& input = Input::Now();
  auto way = GetHeldWay();
  bool isNewWay = std::exchange(wayBefore, way) == Vector2();
  auto pressed = input.PadButtons & ~std::exchange(buttonsBefore, input.PadButtons);
  if (SendUpdateSelected() || !SendsNavigation) return;
  if (move.IsDue(way, isNewWay)) SendMove(way, isNewWay);
  auto isPressed = [&](auto... keys) { return (input.IsPressed(keys) || ...); };
  if (isPressed(Key::Enter, Key::Space, Key::S) || pressed[padSubmit]) SendSubmit();
  if (isPressed(Key::Escape, Key::Z) || pressed[padCancel]) SendCancel();
}

}  // namespace Kas
