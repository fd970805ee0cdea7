#pragma once

#include "engine/ui/Label.h"
#include "screens/trial/BulletView.h"

namespace Kas {

/// The ticket rack of the Hearing. Touches of the rack are sent as requests rather than as the core's controls, and
/// words can only be picked up where the core allows it.
class Ka2BulletView : public BulletView {
 public:
  FIELD(Ref<Object>, LocalLogger);
  FIELD(Ref<Label>, LogText);  // part of LocalLogger

  SETTING(bool, LogEnabled, false);
  SETTING(bool, LocalLogEnabled, false);  // lists recognised gestures on the screen

 private:
  int GetMode(const Game::UpdateFrame& frame) override { return int(frame.Ka2HsTrialBullet.Mode); }
  void HandleTouch(int mode, const Game::UpdateFrame& frame, Request& request) override;
  void TouchRack(bool hasShot, const Game::UpdateFrame& frame, Request& request) override;
  void Send(const Request& request) override;
  void LogGesture(const std::string& gesture) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
};

}  // namespace Kas
