#pragma once

#include "engine/ui/Image.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// Keeps the picture black while a room is being set up, and then opens on it. It counts the core's frames.
class MapCurtainView : public BaseGameView<enum Game::HsBgModel::Mode> {
 public:
  FIELD(Ref<Image>, CurtainImage);
  SETTING(bool, LogEnabled, false);

 private:
  using Mode = enum Game::HsBgModel::Mode;
  Mode GetMode(const Game::UpdateFrame& frame) override { return frame.Bgmodel.Mode; }
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;

  int frames_ = 0;
};

}  // namespace Kas
