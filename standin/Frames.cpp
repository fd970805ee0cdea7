#include "standin/Frames.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <utility>

#include "protocol/game/Adventure.h"
#include "protocol/game/ScriptFlags.h"

namespace Kas::Standin {

Frames::Frames(FrontEnd& frontEnd, Stage& stage, Sounds& sounds, const Game::LoadConfigResponse& config)
    : frontEnd_(frontEnd),
      stage_(stage),
      sounds_(sounds),
      isKa1_(config.IsKa1),
      hasStarted_(config.DebugStartEnabled),
      held_(size_t(Game::KaCtrl::CtrlCount)),
      pressed_(held_) {
  Reset();
}

void Frames::CloseHandbook() {
  if (State.PbState.Current == NoPage) return;
  State.Ka1PbCommon.PbData.PageOutCount = 1;
  Pass(0.3f);
}

/// Fills the lists that screens look into; -1 stands for nothing.
void Frames::Reset() {
  State = {};
  State.IsGameMain = true;
  State.CanSave = true;  // asked for before the Reading alone
  State.ScriptData.SpfFlg.resize(3);
  State.ScriptData.WakData.resize(25);
  State.ScriptData.FlgData.resize(91);
  State.Ka2ScriptData.SpfFlg.resize(3);
  State.Ka2ScriptData.WakData.resize(25);
  State.Ka2ScriptData.FlgData.resize(91);
  for (auto* flags : {&State.ScriptData.FlgData, &State.Ka2ScriptData.FlgData})
    (*flags)[Game::SCDATA_FLG_POCKET_BOOK] = Game::SCDATA_FLG_PB_OPEN;
  State.Ka2HsSequence.Mode = GameKa2::Ka2HsSequence::Mode::ESequence_Type_MainScript;
  State.Ka2ScriptData.FlashAnimCtr.resize(2);
  State.Ka2ScriptData.FlashEventNo.assign(4, -1);
  State.ScriptCtr.FlashAnimCtr.resize(10);
  State.ScriptCtr.FlashEventLabelBak.resize(1);
  if (!isKa1_) State.ScriptCtr.FlashEventNo = {750};  // no log is offered while it plays: there is none to show
  State.ScriptCtr.MenuState = isKa1_ ? 0 : NoPage;
  State.PbState.Current = NoPage;
}

void Frames::Next() {
  if (Begins) Begins();
  auto& counters = State.ScriptCtr.FlashAnimCtr;
  constexpr size_t autoIcon = 2, window = 5;
  counters[window] = stage_.Window.IsOpen();  // what stands on it leaves with it
  counters[autoIcon] = stage_.Window.IsOpen() ? 1 + IsAuto : 0;
  bool isInRoom = State.Tansaku.TansakuState.Initialized || State.Ka2Tansaku.TansakuState.Initialized;
  // Most games' screens bring a menu button along. The picture cloth's doesn't, nor those for a seam and for a person.
  using Trial = enum Game::HsTrial::Mode;
  using Ka2Trial = enum GameKa2::Ka2HsTrial::Mode;
  auto trial = State.TrialData.Mode;
  bool isPlaying = State.ClimaxInfer.Mode == 5 || trial == Trial::ModeMtbGame || trial == Trial::ModeCriminalSelectGame;
  int script = (isKa1_ ? State.ScriptData.SpfFlg : State.Ka2ScriptData.SpfFlg)[0];
  bool isResting = script & 1 << Game::SCDATA_SPF_MESS_DRAW;  // the room, for a scene: the menu comes with its window
  bool isThere = stage_.Window.IsOpen() || (isInRoom && !isResting) || isPlaying;
  State.PbState.CanOpenPb = isThere && !stage_.Hints.HasWayBack();
  auto ka2Trial = State.Ka2HsTrial.Mode;
  bool isPicking = ka2Trial == Ka2Trial::ModeSpotSelectGame || ka2Trial == Ka2Trial::ModeCriminalSelectGame;
  bool hasLog = (HasLog && stage_.Window.IsOpen()) || (isInRoom && !isKa1_) || isPicking;  // the menu comes with it
  State.PbState.CanOpenLog = hasLog && State.PbState.Current == NoPage;
  State.IsFontDrawing = stage_.Window.IsOpen();
  constexpr int stays = 1 << Game::SCDATA_STATUS_WINDOW_OFF | 1 << Game::SCDATA_STATUS_CONTINUE;
  State.ScriptData.Status = IsAuto << Game::SCDATA_STATUS_MESSAGE_AUTO | (State.ScriptData.Status & stays);
  State.Ka2ScriptData.Status = State.ScriptData.Status | stage_.Window.IsOpen() << Game::SCDATA_STATUS_FONTSET;
  State.IsDisplayMessageWindow = stage_.Window.IsOpen();

  stage_.Window.ShowAuto(IsAuto);
  stage_.Draw();
  auto& flags = State.ScriptData.SpfFlg[0];
  int others = std::exchange(flags, flags | stage_.Window.IsOpen() << Game::SCDATA_SPF_MESS_DRAW);
  frontEnd_.Write(State);
  flags = others;
  frontEnd_.Write(Game::FrameInfo{.Type = Game::FrameInfo::Type::FrameStart, .FrameNo = ++number_});
  requests_ = frontEnd_.Exchange();
  sounds_.EndFrame();
  tap_.reset();
  isScreenPressed_ = false;
  for (auto& request : requests_) React(request);
  if (Arrived) Arrived();
}

void Frames::React(const AnyMessage& request) {
  if (auto options = request.As<Game::OptionRequest>()) {
    sounds_.SetVolumes(*options);
    Camera = {0.5f + 0.25f * float(options->TargetSpeed), options->FpsCameraAnime != 0};  // 2 is the usual speed
    stage_.SetSwinging(Camera.Sways);
  }
  if (request.As<Game::SelectMenuRequest>()) hasStarted_ = true;
  if (request.As<Game::MessageAutoRequest>()) IsAuto = !IsAuto;
  if (auto device = request.As<Game::DeviceInfo>()) stage_.SetScreen(device->ScreenWidth, device->ScreenHeight);
  if (auto hands = request.As<Game::UpdateFrameRequest>()) Follow(*hands);
}

/// A button stands for many controls; a screen asks only for the one that it means when it is touched. Some of a
/// button's controls, no screen ever asks for.
static bool HoldsButton(const std::vector<bool>& controls) {
  using enum Game::KaCtrl;
  constexpr Game::KaCtrl alone[] = {CtrlCircle,      CtrlSquare,    CtrlStart,        CtrlStrafeLeft, CtrlStrafeRight,
                                    CtrlDigitalLeft, CtrlDigitalUp, CtrlDigitalRight, CtrlDigitalDown},
                         together[][2] = {{CtrlCross, CtrlMessSkip}, {CtrlTriangle, CtrlShowEvidence}};
  auto isHeld = [&](Game::KaCtrl control) { return bool(controls[size_t(control)]); };
  return std::any_of(std::begin(alone), std::end(alone), isHeld) ||
         std::any_of(std::begin(together), std::end(together),
                     [&](auto& pair) { return isHeld(pair[0]) && isHeld(pair[1]); });
}

void Frames::Follow(Game::UpdateFrameRequest& hands) {
  constexpr float atRest = 0.2f, far = 0.4f;  // a finger that taps moves a little
  using enum Game::KaCtrl;
  hands.CtrlList.resize(held_.size());
  auto isHeld = [&](Game::KaCtrl control) { return bool(hands.CtrlList[size_t(control)]); };
  way_ = {float(isHeld(CtrlMenuRight) - isHeld(CtrlMenuLeft)), float(isHeld(CtrlMenuDown) - isHeld(CtrlMenuUp))};
  bool isStickOut = std::hypot(hands.LstickX, hands.LstickY) > atRest;
  if (isStickOut) way_ = {hands.LstickX, -hands.LstickY};
  bool isFingerOnStick = isHeld(CtrlMessNext) && !isHeld(CtrlCircle);  // on one that a screen shows
  isButtonHeld_ = (isStickOut && !isFingerOnStick) || HoldsButton(hands.CtrlList);
  for (auto [control, way] : {std::pair(CtrlMenuRight, way_.X), std::pair(CtrlMenuLeft, -way_.X),
                              std::pair(CtrlMenuDown, way_.Y), std::pair(CtrlMenuUp, -way_.Y)})
    if (way > far) hands.CtrlList[size_t(control)] = true;
  for (size_t i = 0; i < held_.size(); ++i) {
    pressed_[i] = hands.CtrlList[i] && !held_[i];
    held_[i] = hands.CtrlList[i];
    bool isLogs = i == size_t(CtrlSelect);  // whether a button of the pad's or the screen's, nothing tells
    isScreenPressed_ |= pressed_[i] && !isButtonHeld_ && !isLogs;
  }
  hasSkipEnded_ &= IsHeld(CtrlMessSkip);
  auto told = hands.NeedUpdatePosition ? std::optional(hands.Position) : std::nullopt;
  bool isSame = told && told_ && told->X == told_->X && told->Y == told_->Y;
  if (!isSame) tap_ = told;
  told_ = told;
}

void Frames::Pass(float seconds) {
  for (int left = int(std::lround(seconds * 60)); left > 0; --left) Next();
}

}  // namespace Kas::Standin
