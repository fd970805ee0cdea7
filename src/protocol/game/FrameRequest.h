#pragma once

#include "protocol/Message.h"
#include "protocol/game/Geometry.h"

namespace Kas::Game {

enum class KaCtrl {
  CtrlMoveUp,
  CtrlMoveDown,
  CtrlMoveLeft,
  CtrlMoveRight,
  CtrlCircle,
  CtrlCross,
  CtrlSquare,
  CtrlTriangle,
  CtrlL,
  CtrlR,
  CtrlStart,
  CtrlSelect,
  CtrlAnalogLeftHorizontal,
  CtrlAnalogLeftVertical,
  CtrlAnalogRightHorizontal,
  CtrlAnalogRightVertical,
  CtrlStrafeLeft,
  CtrlStrafeRight,
  CtrlMenuUp,
  CtrlMenuDown,
  CtrlMenuLeft,
  CtrlMenuRight,
  CtrlMenuEnter,
  CtrlMenuBack,
  CtrlMenuGalleryPlayMode,
  CtrlPause,
  CtrlGuideLeft,
  CtrlGuideRight,
  CtrlMessNext,
  CtrlMessSkip,
  CtrlMessAuto,
  CtrlReact,
  CtrlHideWindow,
  CtrlCamUp,
  CtrlCamDown,
  CtrlCamLeft,
  CtrlCamRight,
  CtrlLeaveArea,
  CtrlShoot,
  CtrlObservingEye,
  CtrlRun,
  CtrlShowHandbook,
  CtrlReload,
  CtrlShowEvidence,
  CtrlShowMap,
  CtrlSurvivalHelp,
  CtrlItemInfo,
  CtrlTrialShoot,
  CtrlTrialShootSilent,
  CtrlTrialSpeedUp,
  CtrlTrialConcentrate,
  CtrlTrialChangeBullet,
  CtrlTrialNextBullet,
  CtrlTrialPrevBullet,
  CtrlClimaxPageLeft,
  CtrlClimaxPageRight,
  CtrlClimaxBarLeft,
  CtrlClimaxBarRight,
  CtrlDigitalLeft,
  CtrlDigitalRight,
  CtrlDigitalUp,
  CtrlDigitalDown,
  CtrlPomeliStart,
  CtrlPomeliSwitchVoices,
  CtrlPomeliJump,
  CtrlPomeliMagicalCircle,
  CtrlPomeliTransform,
  CtrlLogicJump,
  CtrlLogicAccel,
  CtrlLogicBrake,
  CtrlQuenfoldStart,
  CtrlQuenfoldUp,
  CtrlQuenfoldDown,
  CtrlQuenfoldLeft,
  CtrlQuenfoldRight,
  CtrlEscapeCheck,
  CtrlEscapeSet,
  CtrlPtaUp,
  CtrlPtaDown,
  CtrlPtaLeft,
  CtrlPtaRight,
  CtrlCount
};

/// The answer to an UpdateFrame: what the player does.
struct UpdateFrameRequest : Message<UpdateFrameRequest> {
  WIRE(1, std::vector<bool>, CtrlList);
  WIRE(2, KasVector2, Position);
  WIRE(3, float, LstickX);
  WIRE(4, float, LstickY);
  WIRE(5, float, RstickX);
  WIRE(6, float, RstickY);
  WIRE(7, bool, ShowCurtain);
  WIRE(8, bool, NeedUpdatePosition);
  WIRE(9, bool, TrialTimeOut);
  WIRE(10, bool, TrialDead);
  WIRE(11, bool, TrialClear);
  WIRE(12, bool, TrialImmortal);
  WIRE(13, int32_t, TrialInferenceDifficulty);
  WIRE(14, int32_t, TrialActionDifficulty);
};

/// The sticks on the screen, not those of a pad.
struct InputPadData : Message<InputPadData> {
  WIRE(1, float, LeftPadAxisX);
  WIRE(2, float, LeftPadAxisY);
  WIRE(3, float, RightPadAxisX);
  WIRE(4, float, RightPadAxisY);
  WIRE(5, bool, PadUp);
  WIRE(6, bool, PadDown);
  WIRE(7, bool, PadLeft);
  WIRE(8, bool, PadRight);
};

struct CameraRequest : Message<CameraRequest> {
  WIRE(1, bool, NeedUpdate);
  WIRE(2, float, X);
  WIRE(3, float, Y);
};

/// Never sent.
struct InputData : Message<InputData> {
  enum class Type { Unknown, MouseButtonDown = 3, MouseButtonUp, MouseWheel };
  WIRE(1, enum Type, Type);
  WIRE(2, Bytes, ValList);
};

struct InputMouseData : Message<InputMouseData> {
  WIRE(1, float, X);
  WIRE(2, float, Y);
};

}  // namespace Kas::Game
