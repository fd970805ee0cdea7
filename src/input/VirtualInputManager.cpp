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
/// The controls that a button or a direction of the D-pad presses, and the keys that do the same.
struct Rule {
  PadNameEnum Button;
  Direction Pad;
  std::vector<Key> Keys;
  std::vector<Game::KaCtrl> Controls;
};
}  // namespace

/// In pages, windows and lists, the first rule confirms, the second goes back, and the last four move the selection.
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

// ---- Whether the core or the UI gets a press

namespace {
struct Press {
  bool IsHeld = false, IsNew = false, IsForUi = false;
  LongPress Duration;
  void Update(bool isHeld, bool isForUi) {
    if (!IsHeld) IsForUi = isForUi;
    IsNew = isHeld && !IsHeld;
    IsHeld = isHeld;
    Duration.Update(isHeld);
  }
  bool WasTapped() const { return !IsForUi && Duration.WasShort(); }  // a tap that belongs to the core
};
}  // namespace
static std::array<Press, ruleCount> presses;  // the first direction's entry serves all directions and the left stick
static Press space, rightStick;
static std::bitset<ruleCount> pendingPresses;  // pressed since the last core frame
static bool isSpaceAlone;
static int64_t updatedAt = -1;

static Press& GetPress(size_t rule) { return presses[std::min(rule, firstDirection)]; }

static bool IsHeld(size_t index) {
  auto& rule = rules[index];
  if (std::ranges::any_of(rule.Keys, Hid::IsKeyHeld)) return true;
  return rule.Pad ? Hid::Pad().*rule.Pad : Hid::Hold(rule.Button);
}

/// Held with other keys, the space bar makes them the right stick; a short press of it alone confirms.
static void FollowSpace(bool isForUi) {
  space.Update(Hid::IsKeyHeld(Key::Space), isForUi);
  isSpaceAlone = (isSpaceAlone || space.IsNew) && Input::Now().KeysHeld.count() == size_t(space.IsHeld);
  if (isSpaceAlone && space.WasTapped()) pendingPresses.set(confirmRule);
}

/// Presses from before a gap in the updates no longer count.
static void ForgetPresses() {
  presses = {};
  space = rightStick = {};
  pendingPresses.reset();
}

void VirtualInputManager::Update() {
  if (updatedAt == Time::Frame) return;
  if (updatedAt != Time::Frame - 1) ForgetPresses();
  updatedAt = Time::Frame;
  bool isCovered = EventSystem::HasWindow() || !EventSystem::IsEnabled();
  bool isUiNavigable = isCovered || EventSystem::WantsNavigation();
  std::bitset<ruleCount> held;
  for (size_t i = 0; i < ruleCount; ++i) held[i] = IsHeld(i);

  bool isAnyDirection = (held >> firstDirection).any() || Hid::LeftStick().IsAxis();
  for (size_t i = 0; i < firstDirection; ++i)
    presses[i].Update(held[i], i == confirmRule || i == backRule ? isUiNavigable : isCovered);
  if (presses[backRule].WasTapped()) HasTappedBack.Trigger();
  presses[firstDirection].Update(isAnyDirection, isUiNavigable);
  rightStick.Update(Hid::RightStick().IsAxis(), isCovered);
  for (size_t i = 0; i < ruleCount; ++i)
    if (held[i] && !GetPress(i).IsForUi) pendingPresses.set(i);
  FollowSpace(isUiNavigable);
  bool isNew = presses[confirmRule].IsNew || presses[backRule].IsNew || space.IsNew;
  if (isNew || isAnyDirection) EventSystem::BeginNavigating();
}

bool VirtualInputManager::IsPressed(UiButton button) {
  Update();
  auto isPressed = [](Key key) { return Input::Now().IsPressed(key) && Hid::IsKeyHeld(key); };
  bool isBack = button == UiButton::Back;
  if (isBack ? isPressed(Key::Escape) : space.IsForUi && isPressed(Key::Space)) return true;
  auto index = isBack ? backRule : confirmRule;
  auto& rule = rules[index];
  return presses[index].IsForUi && (Hid::Down(rule.Button) || std::ranges::any_of(rule.Keys, isPressed));
}

bool VirtualInputManager::AreDirectionsForUi() {
  Update();
  return presses[firstDirection].IsForUi;
}

// ---- The core's frame

void VirtualInputManager::GameUpdate(Game::UpdateFrameRequest& request) {
  Update();
  for (size_t i = 0; i < ruleCount; ++i) {
    bool isHeld = !GetPress(i).IsForUi && IsHeld(i);
    if (!isHeld && !pendingPresses[i]) continue;
    for (auto control : rules[i].Controls) request.CtrlList.at(size_t(control)) = true;
  }
  pendingPresses.reset();
  if (!presses[firstDirection].IsForUi) {
    request.LstickX = Hid::LeftStick().AxisX;
    request.LstickY = Hid::LeftStick().AxisY;
  }
  if (!rightStick.IsForUi) {
    request.RstickX = Hid::RightStick().AxisX;
    request.RstickY = Hid::RightStick().AxisY;
  }

  for (size_t control = 0; control < controlCount; ++control)
    if (pushed[control] || pushedBefore[control]) request.CtrlList.at(control) = true;
  pushedBefore = pushed;
  pushed.reset();
}

void VirtualInputManager::ForgetCore() {
  pendingPresses.reset();
  pushed.reset();
  pushedBefore.reset();
}

void VirtualInputManager::PushKeyControl(int control) { pushed.set(size_t(control)); }

static const bool isHookSet = FrameHooks::PushKeyControl.Set(VirtualInputManager::PushKeyControl);

}  // namespace Kas
