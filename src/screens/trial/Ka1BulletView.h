#pragma once

#include "screens/trial/BulletView.h"

namespace Kas {

/// The rack of spools. A tap changes the one that lies ready, a long touch opens the whole rack.
class Ka1BulletView : public BulletView {
 public:
  SETTING(bool, LogEnabled, false);

 private:
  int GetMode(const Game::UpdateFrame& frame) override { return int(frame.Ka1HsTrialBullet.Mode); }
  void Serve(int mode, const Game::UpdateFrame& frame, Request& request) override;
  void TouchRack(bool hasShot, const Game::UpdateFrame& frame, Request& request) override;
  void Send(const Request& request) override;
};

}  // namespace Kas
