#include "standin/games/Aim.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace Kas::Standin {

using enum Game::KaCtrl;

/// A place alone is also told of the mouse, which only points. What a touch does comes with it.
void Aim::Follow() {
  constexpr float speed = 14;
  auto& frames = session_.Frames;
  if (auto& told = frames.GetToldPlace()) {
    auto place = Canvas::FromCore(*told);
    auto last = std::exchange(session_.Hand.LastTap, place);
    bool isNew = place.X != last.X || place.Y != last.Y;
    bool isNobodys = place.X == 960 && place.Y == 540;  // as a screen tells it before anybody has touched it
    if (isNew && !(isNobodys && session_.Hand.IsSteering)) PointAt(place);
  }
  if (IsShotByTouch() && session_.Hand.LastTap.X >= 0) TouchAt(session_.Hand.LastTap);
  auto way = frames.IsButtonHeld() ? frames.GetWay() : Place();
  At.X += speed * way.X;
  At.Y += speed * way.Y;
  float top = session_.Stage.GetTop();  // of a high screen, all is within reach
  At = session_.Hand.At = {std::clamp(At.X, 0.f, 1920.f), std::clamp(At.Y, top, 1080 - top)};
}

/// Also where a finger comes back to the very place of its last touch, or a mouse has lain still since before the game:
/// that tells nothing new, while the aim has been elsewhere.
bool Aim::IsShotByTouch() const {
  constexpr Game::KaCtrl shots[] = {CtrlTrialShoot, CtrlTrialShootSilent, CtrlShoot};
  auto isPressed = [&](Game::KaCtrl control) { return session_.Frames.IsPressed(control); };
  return !session_.Frames.IsButtonHeld() && std::any_of(std::begin(shots), std::end(shots), isPressed);
}

void Aim::TouchAt(Place place) {
  PointAt(place);
  session_.TakeTouch();
}

bool Aim::IsPressed() const { return session_.Hand.IsSteering && session_.Frames.IsPressed(CtrlMenuEnter); }

void Aim::Draw(Canvas& canvas, Pictures& pictures, int order) const {
  constexpr float half = 48;
  if (session_.Hand.IsSteering) canvas.Draw(pictures.Get("games/aim"), {At.X - half, At.Y - half, 0, 0}, 1, order);
}

}  // namespace Kas::Standin
