#pragma once

#include "engine/ui/Image.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// Keeps the picture black while a room is being set up, and then reveals it. It counts time in the core's frames.
class MapCurtainView : public BaseGameView<int> {
 public:
  FIELD(Ref<Image>, CurtainImage);
  SETTING(bool, LogEnabled, false);

 protected:
  void Process(int mode, const Game::UpdateFrame& frame) override;

 private:
  int GetMode(const Game::UpdateFrame& frame) override { return int(frame.Bgmodel.Mode); }
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;

  int frames_ = 0;
};

}  // namespace Kas
