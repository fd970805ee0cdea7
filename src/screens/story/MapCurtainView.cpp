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
  constexpr int blackFrames = 180, fadeFrames = 60;
  float progress = std::clamp(float(++frames_ - blackFrames) / fadeFrames, 0.f, 1.f);
  CurtainImage->Color.A = 1 - progress;
  CurtainImage->GetRect().Scale = {1 + progress, 1 + progress};
  if (progress == 1) gameViewState_.Active = false;
}

}  // namespace Kas
