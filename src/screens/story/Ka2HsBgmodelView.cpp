#include "screens/story/Ka2HsBgmodelView.h"

#include <fmt/format.h>

namespace Kas {

REGISTER(Ka2HsBgmodelView);

void Ka2HsBgmodelView::Process(int mode, const Game::UpdateFrame& frame) {
  MapCurtainView::Process(mode, frame);
  Log(fmt::format("alpha = {}", 1 - CurtainImage->Color.A));
  Log(fmt::format("BG {} {} {}", mode, frame.Ka2HsBgmodel.Cnt, frame.Ka2HsBgmodel.Step));
}

}  // namespace Kas
