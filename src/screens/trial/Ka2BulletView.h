#pragma once

#include "screens/trial/BulletView.h"

namespace Kas {

/// The ticket rack of the Hearing. It asks for another ticket or for the whole rack itself, and takes words along only
/// where the core allows it.
class Ka2BulletView : public BulletView {
 public:
  SETTING(bool, LogEnabled, false);

 private:
  int GetMode(const Game::UpdateFrame& frame) override { return int(frame.Ka2HsTrialBullet.Mode); }
  void Serve(int mode, const Game::UpdateFrame& frame, Request& request) override;
  void TouchRack(bool hasShot, const Game::UpdateFrame& frame, Request& request) override;
  void Send(const Request& request) override;
};

}  // namespace Kas
