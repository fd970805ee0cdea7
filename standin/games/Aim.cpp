#include "standin/games/Aim.h"

#include <algorithm>

namespace Kas::Standin {

using enum Game::KaCtrl;

void Aim::Follow() {
  constexpr float speed = 14;
  auto& frames = session_.Frames;
  if (auto& tap = frames.GetTap()) {
    auto place = Canvas::FromCore({tap->X, tap->Y});
    if (place.X != tapped_.X || place.Y != tapped_.Y) {
      At = tapped_ = place;
      isSteered_ = !session_.HasScreens;
    }
  }
  int right = frames.IsHeld(CtrlMenuRight) - frames.IsHeld(CtrlMenuLeft);
  int down = frames.IsHeld(CtrlMenuDown) - frames.IsHeld(CtrlMenuUp);
  if (right || down) isSteered_ = true;
  At.X += speed * float(right);
  At.Y += speed * float(down);
  At = {std::clamp(At.X, 0.f, 1920.f), std::clamp(At.Y, 0.f, 1080.f)};
}

bool Aim::IsPressed() const { return isSteered_ && session_.Frames.IsPressed(CtrlMenuEnter); }

void Aim::Draw(Canvas& canvas, Pictures& pictures, int order) const {
  constexpr float half = 48;
  if (isSteered_) canvas.Draw(pictures.Get("games/aim"), {At.X - half, At.Y - half, 0, 0}, 1, order);
}

}  // namespace Kas::Standin
