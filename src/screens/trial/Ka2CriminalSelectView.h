#pragma once

#include "screens/trial/CriminalView.h"

namespace Kas {

/// Title 2's CriminalView. The core decides when the player can choose. It gets the player's input as controls, without
/// an UpdateSaibanRequest.
class Ka2CriminalSelectView : public CriminalView {
 public:
  SETTING(bool, LogEnabled, false);

 private:
  using Trial = enum GameKa2::Ka2HsTrial::Mode;

  int GetMode(const Game::UpdateFrame& frame) override { return int(frame.Ka2HsTrial.Mode); }
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  bool AreContentsShown() const override { return gameViewState_.Active || ViewContents->Group->Alpha > 0; }
};

}  // namespace Kas
