#pragma once

#include "protocol/game/Trial.h"
#include "screens/trial/SilencerStroke.h"
#include "ui/BaseGameView.h"
#include "ui/widgets/BulletWidgets.h"

namespace Kas {

/// The rack of a debate, in either title: a tap on the picture shoots what lies ready, and a drag brushes chatter
/// aside. A long touch takes a word along. What touches of the rack itself ask for is the titles' own. The core draws
/// all of it.
class BulletView : public BaseGameView<int> {
 public:
  FIELD(Ref<TouchAreaHandler>, TouchHandler);  // the picture
  FIELD(Ref<Kas::CylinderS>, CylinderS);       // what lies ready, and the rack around it
  FIELD(Ref<Kas::CylinderL>, CylinderL);       // the whole rack
  FIELD(Ref<SilencerStroke>, SilencerEffectBase);

  SETTING(float, SilencerFlickThresholdLength, 20);
  SETTING(bool, ShowCollision, false);  // for developers: touch areas are seen

  METHOD(OnLargeBulletClick, Object& bullet);

  void Created() override;

 protected:
  using Request = Game::Ka1UpdateHsTrialBulletRequest;  // the second title's has the same form
  enum Mode { Off, In, Disp, Shoot = 4, Vib, Memory, LargeChange = 8, LDisp, LSetupIn = 13, LSetupDisp };
  enum class TouchAction { Unused, None, Memory, Silencer };  // what the press has served for

  /// What touches mean in a mode.
  virtual void Serve(int mode, const Game::UpdateFrame& frame, Request& request);
  virtual void TouchRack(bool hasShot, const Game::UpdateFrame& frame, Request& request) = 0;
  virtual void Send(const Request& request) = 0;
  /// For whoever wonders what a press has served for.
  virtual void Tell(const std::string& gesture) { Log(gesture); }
  void BeforeProcess(const Game::UpdateFrame&) override { gameViewState_.Active = mode_ != 0; }

  void TakeWord(Request& request);
  void Brush(const Game::UpdateFrame& frame, Request& request);
  void ForgetPress();
  bool IsRackTapped() const { return CylinderS->TouchArea->IsTaped || CylinderS->BulletS->TouchArea->IsTaped; }
  bool IsRackHeld() const;

  TouchAction touchAction_ = TouchAction::Unused;

 private:
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void ExitMode(int mode, const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;
  void UseRack(const Game::UpdateFrame& frame, Request& request);
  void ShowTouchAreas();

  int selectLargeBulletNo_ = 0;  // 1 more than its id; 0: none
  bool reserveShoot_ = false;    // tapped while the core couldn't shoot
  std::string refusal_;          // why the press doesn't brush anything aside; told once
  int stroke_ = 0;               // the press that brushes; 0: none
  Vector2 brushedTo_;            // by it, as the core knows: it may be slower than the picture
};

}  // namespace Kas
