#include "input/VirtualInputManager.h"

#include <bitset>
#include <stdexcept>

#include "core/FrameHooks.h"
#include "input/Hid.h"

namespace Kas {

using enum Game::KaCtrl;
using Direction = bool HidInputData::DataAxis::*;

constexpr size_t controlCount = size_t(CtrlCount);
static std::bitset<controlCount> pushed, pushedBefore;

/// What a button or a direction of the cross does, and the key that does the same.
struct Rule {
  PadNameEnum Button;
  Direction Pad;
  Kas::Key Key;
  std::vector<Game::KaCtrl> Controls;
};

static const Rule rules[] = {
    {PadNameEnum::ButtonRight,
     nullptr,
     Key::S,
     {CtrlMessNext, CtrlCircle, CtrlMenuEnter, CtrlShoot, CtrlTrialShootSilent, CtrlPomeliStart, CtrlEscapeCheck,
      CtrlLogicAccel, CtrlPomeliJump}},
    {PadNameEnum::ButtonDown,
     nullptr,
     Key::Z,
     {CtrlMessSkip, CtrlCross, CtrlMenuBack, CtrlLeaveArea, CtrlRun, CtrlTrialSpeedUp, CtrlLogicBrake}},
    {PadNameEnum::ButtonUp,
     nullptr,
     Key::W,
     {CtrlTriangle, CtrlTrialShoot, CtrlShowEvidence, CtrlEscapeSet, CtrlShowMap, CtrlLogicJump,
      CtrlPomeliSwitchVoices}},
    {PadNameEnum::ButtonLeft,
     nullptr,
     Key::A,
     {CtrlSquare, CtrlObservingEye, CtrlShowHandbook, CtrlReload, CtrlMenuGalleryPlayMode, CtrlPomeliMagicalCircle}},
    {PadNameEnum::ButtonL,
     nullptr,
     Key::Q,
     {CtrlL, CtrlTrialChangeBullet, CtrlGuideLeft, CtrlClimaxBarLeft, CtrlStrafeLeft}},
    {PadNameEnum::ButtonR,
     nullptr,
     Key::E,
     {CtrlR, CtrlTrialConcentrate, CtrlGuideRight, CtrlClimaxBarRight, CtrlMessAuto, CtrlStrafeRight,
      CtrlPomeliTransform}},
    {PadNameEnum::ButtonStart, nullptr, Key::F, {CtrlStart, CtrlPause, CtrlQuenfoldStart}},
    {PadNameEnum::ButtonSelect, nullptr, Key::D, {CtrlSelect}},
    {PadNameEnum::None,
     &HidInputData::DataAxis::Up,
     Key::Up,
     {CtrlDigitalUp, CtrlMoveUp, CtrlMenuUp, CtrlQuenfoldUp, CtrlPtaUp}},
    {PadNameEnum::None,
     &HidInputData::DataAxis::Down,
     Key::Down,
     {CtrlDigitalDown, CtrlMoveDown, CtrlMenuDown, CtrlQuenfoldDown, CtrlPtaDown}},
    {PadNameEnum::None,
     &HidInputData::DataAxis::Left,
     Key::Left,
     {CtrlDigitalLeft, CtrlMoveLeft, CtrlMenuLeft, CtrlQuenfoldLeft, CtrlPtaLeft, CtrlClimaxPageLeft}},
    {PadNameEnum::None,
     &HidInputData::DataAxis::Right,
     Key::Right,
     {CtrlDigitalRight, CtrlMoveRight, CtrlMenuRight, CtrlQuenfoldRight, CtrlPtaRight, CtrlClimaxPageRight}},
};

void VirtualInputManager::GameUpdate(Game::UpdateFrameRequest& request) {
  for (auto& [button, direction, key, controls] : rules) {
    bool isHeld = Hid::IsKeyHeld(key) || (direction ? Hid::Pad().*direction : Hid::Hold(button));
    if (!isHeld) continue;
    for (auto control : controls) request.CtrlList.at(size_t(control)) = true;
  }
  request.LstickX = Hid::LeftStick().AxisX;
  request.LstickY = Hid::LeftStick().AxisY;
  request.RstickX = Hid::RightStick().AxisX;
  request.RstickY = Hid::RightStick().AxisY;

  for (size_t control = 0; control < controlCount; ++control)
    if (pushed[control] || pushedBefore[control]) request.CtrlList.at(control) = true;
  pushedBefore = pushed;
  pushed.reset();
}

void VirtualInputManager::PushKeyControl(int control) { pushed.set(size_t(control)); }

static const bool isHookSet = FrameHooks::PushKeyControl.Set(VirtualInputManager::PushKeyControl);

}  // namespace Kas
