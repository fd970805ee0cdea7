#include "input/VirtualInputManager.h"

#include <algorithm>
#include <array>
#include <bitset>

#include "core/FrameHooks.h"
#include "engine/ui/EventSystem.h"
#include "input/Hid.h"
#include "input/LongPress.h"

namespace Kas {

using enum Game::KaCtrl;
using Direction = bool HidInputData::DataAxis::*;

constexpr size_t controlCount = size_t(CtrlCount);
static std::bitset<controlCount> pushed, pushedBefore;

// ---- What each button is for

namespace {
/// What a button or a direction of the cross does, and the keys that do the same.
struct Rule {
  PadNameEnum Button;
  Direction Pad;
  std::vector<Key> Keys;
  std::vector<Game::KaCtrl> Controls;
};
}  // namespace

/// In pages, windows and lists the first confirms, the second goes back, and the last four lead from one to the next.
/// The space bar confirms there, too, and Escape always goes back.
static const Rule rules[] = {
    {PadNameEnum::ButtonRight,
     nullptr,
     {Key::S, Key::Enter},
     {CtrlMessNext, CtrlCircle, CtrlMenuEnter, CtrlShoot, CtrlTrialShootSilent, CtrlPomeliStart, CtrlEscapeCheck,
      CtrlLogicAccel, CtrlPomeliJump}},
    {PadNameEnum::ButtonDown,
     nullptr,
     {Key::Z},
     {CtrlMessSkip, CtrlCross, CtrlMenuBack, CtrlLeaveArea, CtrlRun, CtrlTrialSpeedUp, CtrlLogicBrake}},
    {PadNameEnum::ButtonUp,
     nullptr,
     {Key::W},
     {CtrlTriangle, CtrlTrialShoot, CtrlShowEvidence, CtrlEscapeSet, CtrlShowMap, CtrlLogicJump,
      CtrlPomeliSwitchVoices}},
    {PadNameEnum::ButtonLeft,
     nullptr,
     {Key::A},
     {CtrlSquare, CtrlObservingEye, CtrlShowHandbook, CtrlReload, CtrlMenuGalleryPlayMode, CtrlPomeliMagicalCircle}},
    {PadNameEnum::ButtonL,
     nullptr,
     {Key::Q},
     {CtrlL, CtrlTrialChangeBullet, CtrlGuideLeft, CtrlClimaxBarLeft, CtrlStrafeLeft}},
    {PadNameEnum::ButtonR,
     nullptr,
     {Key::E},
     {CtrlR, CtrlTrialConcentrate, CtrlGuideRight, CtrlClimaxBarRight, CtrlMessAuto, CtrlStrafeRight,
      CtrlPomeliTransform}},
    {PadNameEnum::ButtonStart, nullptr, {Key::F}, {CtrlStart, CtrlPause, CtrlQuenfoldStart}},
    {PadNameEnum::ButtonSelect, nullptr, {Key::D}, {CtrlSelect}},
    {PadNameEnum::None,
     &HidInputData::DataAxis::Up,
     {Key::Up},
     {CtrlDigitalUp, CtrlMoveUp, CtrlMenuUp, CtrlQuenfoldUp, CtrlPtaUp}},
    {PadNameEnum::None,
     &HidInputData::DataAxis::Down,
     {Key::Down},
     {CtrlDigitalDown, CtrlMoveDown, CtrlMenuDown, CtrlQuenfoldDown, CtrlPtaDown}},
    {PadNameEnum::None,
     &HidInputData::DataAxis::Left,
     {Key::Left},
     {CtrlDigitalLeft, CtrlMoveLeft, CtrlMenuLeft, CtrlQuenfoldLeft, CtrlPtaLeft, CtrlClimaxPageLeft}},
    {PadNameEnum::None,
     &HidInputData::DataAxis::Right,
     {Key::Right},
     {CtrlDigitalRight, CtrlMoveRight, CtrlMenuRight, CtrlQuenfoldRight, CtrlPtaRight, CtrlClimaxPageRight}},
};

constexpr size_t ruleCount = std::size(rules), confirmRule = 0, backRule = 1, firstDirection = 8;

// ---- Who gets it

namespace {
struct Press {
  bool IsHeld = false, IsNew = false, IsOwn = false;
  LongPress Length;
  void Follow(bool isHeld, bool isOwn) {
    if (!IsHeld) IsOwn = isOwn;
    IsNew = isHeld && !IsHeld;
    IsHeld = isHeld;
    Length.Follow(isHeld);
  }
  bool WasTapped() const { return !IsOwn && Length.WasShort(); }  // for the core
};
}  // namespace
static std::array<Press, ruleCount> presses;  // of the directions, the first stands for all, the left stick included
static Press space, rightStick;
static std::bitset<ruleCount> unseen;  // pressed since the last core frame
static bool isSpaceAlone;
static int64_t updatedAt = -1;

static Press& GetPress(size_t rule) { return presses[std::min(rule, firstDirection)]; }

static bool IsHeld(size_t index) {
  auto& rule = rules[index];
  if (std::ranges::any_of(rule.Keys, Hid::IsKeyHeld)) return true;
  return rule.Pad ? Hid::Pad().*rule.Pad : Hid::Hold(rule.Button);
}

/// Together with other keys the space bar steers; a short press of it alone confirms.
static void FollowSpace(bool isOwn) {
  space.Follow(Hid::IsKeyHeld(Key::Space), isOwn);
  isSpaceAlone = (isSpaceAlone || space.IsNew) && Input::Now().KeysHeld.count() == size_t(space.IsHeld);
  if (isSpaceAlone && space.WasTapped()) unseen.set(confirmRule);
}

/// Nobody looked for a while.
static void ForgetPresses() {
  presses = {};
  space = rightStick = {};
  unseen.reset();
}

void VirtualInputManager::Update() {
  if (updatedAt == Time::Frame) return;
  if (updatedAt != Time::Frame - 1) ForgetPresses();
  updatedAt = Time::Frame;
  bool isCovered = EventSystem::HasWindow() || !EventSystem::IsEnabled();
  bool isAskedFor = isCovered || EventSystem::IsAskedFor();
  std::bitset<ruleCount> held;
  for (size_t i = 0; i < ruleCount; ++i) held[i] = IsHeld(i);

  bool isAnyDirection = (held >> firstDirection).any() || Hid::LeftStick().IsAxis();
  for (size_t i = 0; i < firstDirection; ++i)
    presses[i].Follow(held[i], i == confirmRule || i == backRule ? isAskedFor : isCovered);
  if (presses[backRule].WasTapped()) HasTappedBack.Happen();
  presses[firstDirection].Follow(isAnyDirection, isAskedFor);
  rightStick.Follow(Hid::RightStick().IsAxis(), isCovered);
  for (size_t i = 0; i < ruleCount; ++i)
    if (held[i] && !GetPress(i).IsOwn) unseen.set(i);
  FollowSpace(isAskedFor);
  bool isNew = presses[confirmRule].IsNew || presses[backRule].IsNew || space.IsNew;
  if (isNew || isAnyDirection) EventSystem::BeginNavigating();
}

bool VirtualInputManager::IsPressed(Shared press) {
  Update();
  auto isPressed = [](Key key) { return Input::Now().IsPressed(key) && Hid::IsKeyHeld(key); };
  bool isBack = press == Shared::Back;
  if (isBack ? isPressed(Key::Escape) : space.IsOwn && isPressed(Key::Space)) return true;
  auto index = isBack ? backRule : confirmRule;
  auto& rule = rules[index];
  return presses[index].IsOwn && (Hid::Down(rule.Button) || std::ranges::any_of(rule.Keys, isPressed));
}

bool VirtualInputManager::AreDirectionsOwn() {
  Update();
  return presses[firstDirection].IsOwn;
}

// ---- The core's frame

void VirtualInputManager::GameUpdate(Game::UpdateFrameRequest& request) {
  Update();
  for (size_t i = 0; i < ruleCount; ++i) {
    bool isHeld = !GetPress(i).IsOwn && IsHeld(i);
    if (!isHeld && !unseen[i]) continue;
    for (auto control : rules[i].Controls) request.CtrlList.at(size_t(control)) = true;
  }
  unseen.reset();
  if (!presses[firstDirection].IsOwn) {
    request.LstickX = Hid::LeftStick().AxisX;
    request.LstickY = Hid::LeftStick().AxisY;
  }
  if (!rightStick.IsOwn) {
    request.RstickX = Hid::RightStick().AxisX;
    request.RstickY = Hid::RightStick().AxisY;
  }

  for (size_t control = 0; control < controlCount; ++control)
    if (pushed[control] || pushedBefore[control]) request.CtrlList.at(control) = true;
  pushedBefore = pushed;
  pushed.reset();
}

void VirtualInputManager::Forget() {
  unseen.reset();
  pushed.reset();
  pushedBefore.reset();
}

void VirtualInputManager::PushKeyControl(int control) { pushed.set(size_t(control)); }

static const bool isHookSet = FrameHooks::PushKeyControl.Set(VirtualInputManager::PushKeyControl);

}  // namespace Kas
