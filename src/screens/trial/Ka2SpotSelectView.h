#pragma once

#include "input/TouchAreaHandler.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// Pointing it out on one of Tilda's drawings: a drag moves the drawing, a tap points. With keys or a pad the core
/// needs no help.
class Ka2SpotSelectView : public BaseGameView<enum GameKa2::Ka2HsTrial::Mode> {
 public:
  FIELD(Ref<TouchAreaHandler>, TouchHandler);

  SETTING(bool, LogEnabled, false);

 private:
  using Mode = enum GameKa2::Ka2HsTrial::Mode;
  Mode GetMode(const Game::UpdateFrame& frame) override { return frame.Ka2HsTrial.Mode; }
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;
};

}  // namespace Kas
