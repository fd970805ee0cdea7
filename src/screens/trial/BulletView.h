#pragma once

#include "protocol/game/Trial.h"
#include "screens/trial/SilencerStroke.h"
#include "ui/BaseGameView.h"
#include "ui/widgets/BulletWidgets.h"

namespace Kas {

/// The rack with the bullets for a debate, in either title. A tap on the picture shoots the bullet that is ready, a
/// drag wipes away chatter, and a long touch picks up a word from a statement. Each title decides what touches of the
/// rack itself do. The core draws all of it.
class BulletView : public BaseGameView<int> {
 public:
  FIELD(Ref<TouchAreaHandler>, TouchHandler);  // the picture
  FIELD(Ref<Kas::CylinderS>, CylinderS);       // the bullet that is ready, and the rack around it
  FIELD(Ref<Kas::CylinderL>, CylinderL);       // the whole rack
  FIELD(Ref<SilencerStroke>, SilencerEffectBase);

  SETTING(float, SilencerFlickThresholdLength, 20);
  SETTING(bool, ShowCollision, false);  // for developers: makes touch areas visible

  METHOD(OnLargeBulletClick, Object& bullet);

  void Created() override;

 protected:
  using Request = Game::Ka1UpdateHsTrialBulletRequest;  // title 2's request has the same content
  enum Mode { Off, In, Disp, Shoot = 4, Vib, Memory, LargeChange = 8, LDisp, LSetupIn = 13, LSetupDisp };
  enum class TouchAction { Unused, None, Memory, Silencer };  // what the current press was used for

  virtual void HandleTouch(int mode, const Game::UpdateFrame& frame, Request& request);
  virtual void TouchRack(bool hasShot, const Game::UpdateFrame& frame, Request& request) = 0;
  virtual void Send(const Request& request) = 0;
  /// Logs what a press was used for, to find out why it didn't do what was meant.
  virtual void LogGesture(const std::string& gesture) { Log(gesture); }
  void BeforeProcess(const Game::UpdateFrame&) override { gameViewState_.Active = mode_ != 0; }

  void TakeWord(Request& request);
  void WipeChatter(const Game::UpdateFrame& frame, Request& request);
  void ResetPress();
  bool IsRackTapped() const { return CylinderS->TouchArea->IsTaped || CylinderS->BulletS->TouchArea->IsTaped; }
  bool IsRackHeld() const;

  TouchAction touchAction_ = TouchAction::Unused;

 private:
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void ExitMode(int mode, const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;
  void UseRack(const Game::UpdateFrame& frame, Request& request);
  void ShowTouchAreas();

  int selectLargeBulletNo_ = 0;  // id of the bullet that was tapped in the whole rack, plus 1; 0: none
  bool reserveShoot_ = false;    // tapped while the core couldn't shoot
  std::string refusal_;          // why the press doesn't wipe anything away; logged only once
  int wipingPress_ = 0;          // number of the press that wipes; 0: none
  Vector2 strokeEnd_;            // how far its stroke was sent: the core may be slower than the rendered frames
};

}  // namespace Kas
