#include "standin/games/Aim.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace Kas::Standin {

using enum Game::KaCtrl;

/// Only a touch that also presses a control switches to touch. A position alone may come from a mouse that only points.
void Aim::Update() {
  constexpr float speed = 14;
  auto& frames = session_.Frames;
  if (auto& reported = frames.GetReportedPlace()) {
    auto point = Canvas::FromCore(*reported);
    auto last = std::exchange(session_.Pointer.LastTap, point);
    bool isNew = point.X != last.X || point.Y != last.Y;
    bool isInitial = point.X == 960 && point.Y == 540;  // what a screen sends before the first touch
    if (isNew && !(isInitial && session_.Pointer.UsesKeys)) PointAt(point);
  }
  if (IsShotByTouch() && session_.Pointer.LastTap.X >= 0) TouchAt(session_.Pointer.LastTap);
  auto direction = frames.IsButtonHeld() ? frames.GetDirection() : Point();
  Position.X += speed * direction.X;
  Position.Y += speed * direction.Y;
  float top = session_.Stage.GetTop();  // negative on a tall screen, where the mark can reach everything
  Position = session_.Pointer.Position = {std::clamp(Position.X, 0.f, 1920.f), std::clamp(Position.Y, top, 1080 - top)};
}

/// Whether a finger or the mouse has shot. That counts even at the same position: keys may have moved the aim since.
bool Aim::IsShotByTouch() const {
  constexpr Game::KaCtrl shots[] = {CtrlTrialShoot, CtrlTrialShootSilent, CtrlShoot};
  auto isPressed = [&](Game::KaCtrl control) { return session_.Frames.IsPressed(control); };
  return !session_.Frames.IsButtonHeld() && std::any_of(std::begin(shots), std::end(shots), isPressed);
}

void Aim::TouchAt(Point point) {
  PointAt(point);
  session_.SwitchToTouch();
}

bool Aim::IsPressed() const { return session_.Pointer.UsesKeys && session_.Frames.IsPressed(CtrlMenuEnter); }

void Aim::Draw(Canvas& canvas, Pictures& pictures, int order) const {
  constexpr float half = 48;
  if (session_.Pointer.UsesKeys)
    canvas.Draw(pictures.Get("games/aim"), {Position.X - half, Position.Y - half, 0, 0}, 1, order);
}

}  // namespace Kas::Standin
