#include "standin/games/Aim.h"

#include <algorithm>

namespace Kas::Standin {

using enum Game::KaCtrl;

void Aim::Follow() {
  constexpr float speed = 14;
  auto& frames = session_.Frames;
  if (auto& tap = frames.GetTap()) At = Canvas::FromCore({tap->X, tap->Y});
  if (session_.HasScreens) return;
  At.X += speed * float(frames.IsHeld(CtrlMenuRight) - frames.IsHeld(CtrlMenuLeft));
  At.Y += speed * float(frames.IsHeld(CtrlMenuDown) - frames.IsHeld(CtrlMenuUp));
  At = {std::clamp(At.X, 0.f, 1920.f), std::clamp(At.Y, 0.f, 1080.f)};
}

bool Aim::IsPressed() const { return !session_.HasScreens && session_.Frames.IsPressed(CtrlMenuEnter); }

void Aim::Draw(Canvas& canvas, Pictures& pictures, int order) const {
  constexpr float half = 48;
  if (!session_.HasScreens) canvas.Draw(pictures.Get("games/aim"), {At.X - half, At.Y - half, 0, 0}, 1, order);
}

}  // namespace Kas::Standin
