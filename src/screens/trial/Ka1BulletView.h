#pragma once

#include "screens/trial/BulletView.h"

namespace Kas {

/// Title 1's rack, with spools for bullets. A tap on it changes the current one, a long touch opens the whole rack.
class Ka1BulletView : public BulletView {
 public:
  SETTING(bool, LogEnabled, false);

 private:
  int GetMode(const Game::UpdateFrame& frame) override { return int(frame.Ka1HsTrialBullet.Mode); }
  void HandleTouch(int mode, const Game::UpdateFrame& frame, Request& request) override;
  void TouchRack(bool hasShot, const Game::UpdateFrame& frame, Request& request) override;
  void Send(const Request& request) override;
};

}  // namespace Kas
