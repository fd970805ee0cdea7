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
  Wait(0.3f);
}

/// Sets the state back, with lists of the lengths that the front end's screens expect. In them, -1 stands for nothing.
void Frames::Reset() {
  State = {};
  State.IsGameMain = true;
  State.CanSave = true;  // the front end looks at it only before the Reading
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
  if (!isKa1_) State.ScriptCtr.FlashEventNo = {750};  // hides the log's button
  State.ScriptCtr.MenuState = isKa1_ ? 0 : NoPage;
  State.PbState.Current = NoPage;
}

void Frames::Next() {
  if (OnFrameBegin) OnFrameBegin();
  auto& counters = State.ScriptCtr.FlashAnimCtr;
  constexpr size_t autoIcon = 2, window = 5;
  counters[window] = stage_.Window.IsOpen();  // the buttons on it close with it
  counters[autoIcon] = stage_.Window.IsOpen() ? 1 + IsAuto : 0;
  bool isInRoom = State.Tansaku.TansakuState.Initialized || State.Ka2Tansaku.TansakuState.Initialized;
  // Most games' screens have a menu button of their own. Those of the picture cloth, of a seam and of `pick` don't.
  using Trial = enum Game::HsTrial::Mode;
  using Ka2Trial = enum GameKa2::Ka2HsTrial::Mode;
  auto trial = State.TrialData.Mode;
  bool isPlaying = State.ClimaxInfer.Mode == 5 || trial == Trial::ModeMtbGame || trial == Trial::ModeCriminalSelectGame;
  int scriptFlags = (isKa1_ ? State.ScriptData.SpfFlg : State.Ka2ScriptData.SpfFlg)[0];
  bool isSpeaking = scriptFlags & 1 << Game::SCDATA_SPF_MESS_DRAW;  // in a scene, the menu button needs an open window
  bool hasMenuButton = stage_.Window.IsOpen() || (isInRoom && !isSpeaking) || isPlaying;
  State.PbState.CanOpenPb = hasMenuButton && !stage_.Hints.HasWayBack();
  auto ka2Trial = State.Ka2HsTrial.Mode;
  bool isPicking = ka2Trial == Ka2Trial::ModeSpotSelectGame || ka2Trial == Ka2Trial::ModeCriminalSelectGame;
  // Without a message window, this also shows title 2's menu button.
  bool hasLog = (HasLog && stage_.Window.IsOpen()) || (isInRoom && !isKa1_) || isPicking;
  State.PbState.CanOpenLog = hasLog && State.PbState.Current == NoPage;
  State.IsFontDrawing = stage_.Window.IsOpen();
  constexpr int keptStatus = 1 << Game::SCDATA_STATUS_WINDOW_OFF | 1 << Game::SCDATA_STATUS_CONTINUE;
  State.ScriptData.Status = IsAuto << Game::SCDATA_STATUS_MESSAGE_AUTO | (State.ScriptData.Status & keptStatus);
  State.Ka2ScriptData.Status = State.ScriptData.Status | stage_.Window.IsOpen() << Game::SCDATA_STATUS_FONTSET;
  State.IsDisplayMessageWindow = stage_.Window.IsOpen();

  stage_.Window.ShowAuto(IsAuto);
  stage_.Draw();
  auto& flags = State.ScriptData.SpfFlg[0];
  int formerFlags = std::exchange(flags, flags | stage_.Window.IsOpen() << Game::SCDATA_SPF_MESS_DRAW);
  frontEnd_.Write(State);
  flags = formerFlags;
  frontEnd_.Write(Game::FrameInfo{.Type = Game::FrameInfo::Type::FrameStart, .FrameNo = ++number_});
  requests_ = frontEnd_.Exchange();
  sounds_.EndFrame();
  tap_.reset();
  isScreenPressed_ = false;
  for (auto& request : requests_) React(request);
  if (OnFrameEnd) OnFrameEnd();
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
  if (auto input = request.As<Game::UpdateFrameRequest>()) ReadInput(*input);
}

/// Whether a key or a pad's button is held, rather than one on the screen. A real button sets several controls at once,
/// a touched one only the control that it means, and some controls are never set by touch.
static bool HoldsButton(const std::vector<bool>& controls) {
  using enum Game::KaCtrl;
  constexpr Game::KaCtrl buttonOnly[] = {CtrlCircle,     CtrlSquare,       CtrlStart,
                                         CtrlStrafeLeft, CtrlStrafeRight,  CtrlDigitalLeft,
                                         CtrlDigitalUp,  CtrlDigitalRight, CtrlDigitalDown},
                         buttonPairs[][2] = {{CtrlCross, CtrlMessSkip}, {CtrlTriangle, CtrlShowEvidence}};
  auto isHeld = [&](Game::KaCtrl control) { return bool(controls[size_t(control)]); };
  return std::any_of(std::begin(buttonOnly), std::end(buttonOnly), isHeld) ||
         std::any_of(std::begin(buttonPairs), std::end(buttonPairs),
                     [&](auto& pair) { return isHeld(pair[0]) && isHeld(pair[1]); });
}

void Frames::ReadInput(Game::UpdateFrameRequest& input) {
  constexpr float deadZone = 0.2f, pressTilt = 0.4f;  // a finger that only taps also moves the stick a little
  using enum Game::KaCtrl;
  input.CtrlList.resize(held_.size());
  auto isHeld = [&](Game::KaCtrl control) { return bool(input.CtrlList[size_t(control)]); };
  direction_ = {float(isHeld(CtrlMenuRight) - isHeld(CtrlMenuLeft)), float(isHeld(CtrlMenuDown) - isHeld(CtrlMenuUp))};
  bool isStickTilted = std::hypot(input.LstickX, input.LstickY) > deadZone;
  if (isStickTilted) direction_ = {input.LstickX, -input.LstickY};
  bool isFingerOnStick = isHeld(CtrlMessNext) && !isHeld(CtrlCircle);  // the stick on the screen is used
  isButtonHeld_ = (isStickTilted && !isFingerOnStick) || HoldsButton(input.CtrlList);
  for (auto [control, tilt] : {std::pair(CtrlMenuRight, direction_.X), std::pair(CtrlMenuLeft, -direction_.X),
                               std::pair(CtrlMenuDown, direction_.Y), std::pair(CtrlMenuUp, -direction_.Y)})
    if (tilt > pressTilt) input.CtrlList[size_t(control)] = true;
  for (size_t i = 0; i < held_.size(); ++i) {
    pressed_[i] = input.CtrlList[i] && !held_[i];
    held_[i] = input.CtrlList[i];
    bool isLogButton = i == size_t(CtrlSelect);  // it may be the pad's button or the screen's
    isScreenPressed_ |= pressed_[i] && !isButtonHeld_ && !isLogButton;
  }
  hasSkipEnded_ &= IsHeld(CtrlMessSkip);
  auto reported = input.NeedUpdatePosition ? std::optional(input.Position) : std::nullopt;
  bool isSame = reported && reported_ && reported->X == reported_->X && reported->Y == reported_->Y;
  if (!isSame) tap_ = reported;
  reported_ = reported;
}

void Frames::Wait(float seconds) {
  for (int framesLeft = int(std::lround(seconds * 60)); framesLeft > 0; --framesLeft) Next();
}

}  // namespace Kas::Standin
