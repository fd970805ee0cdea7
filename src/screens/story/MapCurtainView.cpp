#include "screens/story/MapCurtainView.h"

#include <algorithm>

namespace Kas {

REGISTER(MapCurtainView);

void MapCurtainView::EnterMode(int mode, const Game::UpdateFrame&) {
  constexpr int start = 1;
  if (mode != start) return;
  gameViewState_.Active = true;
  frames_ = 0;
}

void MapCurtainView::Process(int, const Game::UpdateFrame&) {
  constexpr int black = 180, fading = 60;
  float part = std::clamp(float(++frames_ - black) / fading, 0.f, 1.f);
  CurtainImage->Color.A = 1 - part;
  CurtainImage->GetRect().Scale = {1 + part, 1 + part};
  if (part == 1) gameViewState_.Active = false;
}

}  // namespace Kas
