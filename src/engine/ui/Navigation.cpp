#include <cmath>

#include "engine/async/Time.h"
#include "engine/platform/Input.h"
#include "engine/ui/EventSystem.h"

namespace Kas {

/// A direction that is held moves at once, again after half a second, and then ten times a second.
struct Move {
  Vector2 Way;
  double At = 0;
  int Count = 0;
};
static Move lastMove;

static constexpr double firstRepeat = 0.499, nextRepeat = 0.099;  // clocks round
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

static bool IsMoveDue(Vector2 way) {
  if (way == Vector2()) {
    lastMove = {};
    return false;
  }
  bool isSimilar = way.X * lastMove.Way.X + way.Y * lastMove.Way.Y > 0;
  double wait = !isSimilar ? 0 : lastMove.Count == 1 ? firstRepeat : nextRepeat;
  if (lastMove.Count > 0 && Time::Unscaled < lastMove.At + wait) return false;
  lastMove = {way, Time::Unscaled, isSimilar ? lastMove.Count + 1 : 1};
  return true;
}

void EventSystem::Navigate() {
  if (Module) return Module->Process();
  static std::bitset<25> buttonsBefore;
  auto& input = Input::Now();
  auto pressed = input.PadButtons & ~std::exchange(buttonsBefore, input.PadButtons);
  if (SendUpdateSelected() || !SendsNavigation) return;
  if (auto way = GetHeldWay(); IsMoveDue(way)) SendMove(way);
  if (input.IsPressed(Key::Enter) || input.IsPressed(Key::Space) || pressed[padSubmit]) SendSubmit();
  if (input.IsPressed(Key::Escape) || pressed[padCancel]) SendCancel();
}

}  // namespace Kas
