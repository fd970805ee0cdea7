#pragma once

#include "engine/ui/Label.h"
#include "screens/trial/BulletView.h"

namespace Kas {

/// The ticket rack of the Hearing. It asks for another ticket or for the whole rack itself, and takes words along only
/// where the core allows it.
class Ka2BulletView : public BulletView {
 public:
  FIELD(Ref<Object>, LocalLogger);
  FIELD(Ref<Label>, LogText);  // in it

  SETTING(bool, LogEnabled, false);
  SETTING(bool, LocalLogEnabled, false);  // gestures are told on the screen

 private:
  int GetMode(const Game::UpdateFrame& frame) override { return int(frame.Ka2HsTrialBullet.Mode); }
  void Serve(int mode, const Game::UpdateFrame& frame, Request& request) override;
  void TouchRack(bool hasShot, const Game::UpdateFrame& frame, Request& request) override;
  void Send(const Request& request) override;
  void Tell(const std::string& gesture) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
};

}  // namespace Kas
