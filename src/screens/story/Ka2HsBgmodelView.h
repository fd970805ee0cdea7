#pragma once

#include "screens/story/MapCurtainView.h"

namespace Kas {

/// Title 2's MapCurtainView. It also disappears as soon as the core leaves the room.
class Ka2HsBgmodelView : public MapCurtainView {
 public:
  SETTING(bool, LogEnabled, false);

 private:
  int GetMode(const Game::UpdateFrame& frame) override { return int(frame.Ka2HsBgmodel.Mode); }
  void BeforeProcess(const Game::UpdateFrame&) override { gameViewState_.Active &= mode_ != 0; }
  void Process(int mode, const Game::UpdateFrame& frame) override;
};

}  // namespace Kas
