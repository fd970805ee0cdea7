#pragma once

#include "screens/trial/SilencerStroke.h"
#include "ui/BaseGameView.h"
#include "ui/widgets/BulletWidgets.h"

namespace Kas {

/// The rack of a debate: a tap shoots what lies on it, another one changes it, a long one opens the whole rack or takes
/// a word along, and a drag brushes chatter aside. The core draws all of it.
class Ka1BulletView : public BaseGameView<enum Game::Ka1HsTrialBullet::Mode> {
 public:
  FIELD(Ref<TouchAreaHandler>, TouchHandler);  // the picture
  FIELD(Ref<Kas::CylinderS>, CylinderS);       // what lies ready, and the rack around it
  FIELD(Ref<Kas::CylinderL>, CylinderL);       // the whole rack
  FIELD(Ref<SilencerStroke>, SilencerEffectBase);

  SETTING(bool, LogEnabled, false);
  SETTING(float, SilencerFlickThresholdLength, 20);

  METHOD(OnLargeBulletClick, Object& bullet);

  void Created() override;

 private:
  using Mode = enum Game::Ka1HsTrialBullet::Mode;
  using Request = Game::Ka1UpdateHsTrialBulletRequest;
  enum class TouchAction { Unused, None, Memory, Silencer };  // what the press has served for

  Mode GetMode(const Game::UpdateFrame& frame) override { return frame.Ka1HsTrialBullet.Mode; }
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void ExitMode(Mode mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame&) override { gameViewState_.Active = mode_ != Mode::Non; }
  void Process(Mode mode, const Game::UpdateFrame& frame) override;
  void Serve(Mode mode, const Game::UpdateFrame& frame, Request& request);

  void UseRack(const Game::UpdateFrame& frame, Request& request);
  void Brush(const Game::UpdateFrame& frame, Request& request);
  void ForgetPress();

  TouchAction touchAction_ = TouchAction::Unused;
  int selectLargeBulletNo_ = 0;  // 1 more than its id; 0: none
  bool reserveShoot_ = false;    // tapped while the core couldn't shoot
};

}  // namespace Kas
