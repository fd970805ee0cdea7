#pragma once

#include "input/TouchAreaHandler.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// The player points out a spot on one of Tilda's drawings: a drag moves the drawing, a tap points. Keys and pad are
/// handled by the core alone.
class Ka2SpotSelectView : public CoreModeView<&Game::UpdateFrame::Ka2HsTrial> {
 public:
  FIELD(Ref<TouchAreaHandler>, TouchHandler);

  SETTING(bool, LogEnabled, false);

 private:
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;
};

}  // namespace Kas
