#include "standin/games/Aim.h"

#include <algorithm>
#include <utility>

namespace Kas::Standin {

using enum Game::KaCtrl;

void Aim::Follow() {
  constexpr float speed = 14;
  auto& frames = session_.Frames;
  if (auto& tap = frames.GetTap()) {
    auto place = Canvas::FromCore({tap->X, tap->Y});
    auto last = std::exchange(session_.Hand.LastTap, place);
    bool isFirst = last.X < 0;  // a screen tells it even if nobody has touched anything yet
    if ((place.X != last.X || place.Y != last.Y) && !(isFirst && session_.Hand.IsSteering)) TouchAt(place);
  }
  auto way = frames.IsButtonHeld() ? frames.GetWay() : Place();
  At.X += speed * way.X;
  At.Y += speed * way.Y;
  At = session_.Hand.At = {std::clamp(At.X, 0.f, 1920.f), std::clamp(At.Y, 0.f, 1080.f)};
}

void Aim::TouchAt(Place place) {
  At = session_.Hand.At = place;
  session_.TakeTouch();
}

bool Aim::IsPressed() const { return session_.Hand.IsSteering && session_.Frames.IsPressed(CtrlMenuEnter); }

void Aim::Draw(Canvas& canvas, Pictures& pictures, int order) const {
  constexpr float half = 48;
  if (session_.Hand.IsSteering) canvas.Draw(pictures.Get("games/aim"), {At.X - half, At.Y - half, 0, 0}, 1, order);
}

}  // namespace Kas::Standin
