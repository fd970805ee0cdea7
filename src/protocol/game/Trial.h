#pragma once

#include "protocol/Message.h"
#include "protocol/game/Geometry.h"

namespace Kas::Game {

/// The running part of a trial.
struct HsTrial : Message<HsTrial> {
  enum class Mode {
    ModeNon,
    ModeDataLoad,
    ModeNormalIn,
    ModeNormalScript,
    ModeNormalOut,
    ModeNormalSimpleWindowIn,
    ModeNormalSimpleWindowOut,
    ModeNormalFaceClose,
    ModeNormalFaceCloseSimple,
    ModeNormalLoad,
    ModeGironIn,
    ModeGironScript,
    ModeGironOut,
    ModeGironBreak,
    ModeGironKotodamaHit,
    ModeGironKotodamaMiss,
    ModeGironVibHit,
    ModeGironVibMiss,
    ModeGironTimeout,
    ModeGironDead,
    ModeGironTalkIn,
    ModeGironTalkScript,
    ModeAnagramIn,
    ModeAnagramInTansaku,
    ModeAnagramGame,
    ModeAnagramTimeout,
    ModeAnagramDead,
    ModeAnagramClear,
    ModeCriminalSelectIn,
    ModeCriminalSelectGame,
    ModeCriminalSelectTimeout,
    ModeCriminalSelectOk,
    ModeMtbIn,
    ModeMtbInTansaku,
    ModeMtbGame,
    ModeMtbLast,
    ModeMtbTimeout,
    ModeMtbWin,
    ModeMtbLose,
    ModePelvaroDataLoad,
    ModeMax
  };
  struct TrialEffectTimeAdd : Message<TrialEffectTimeAdd> {
    WIRE(1, int32_t, Sec);
    WIRE(2, KasVector2, Vecter);
  };
  WIRE(1, enum Mode, Mode);
  WIRE(2, int32_t, Proc);
  WIRE(3, int32_t, BltMode);
  WIRE(4, int32_t, BltProg);
  WIRE(6, int32_t, BltSelectNo);
  WIRE(7, std::vector<int32_t>, BltMemoryText);
  WIRE(10, bool, PauseFlag);
  WIRE(11, bool, IsPelvaro);
};

/// The choice of the culprit.
struct HsTrialCriminal : Message<HsTrialCriminal> {
  WIRE(1, int32_t, Mode);
};

/// The evidence that can be fired at a statement.
struct Ka1HsTrialBullet : Message<Ka1HsTrialBullet> {
  enum class Mode {
    Non,
    In,
    Disp,
    SelectChange,
    Shoot,
    Vib,
    Memory,
    Close,
    LargeChange,
    LDisp,
    LSelectNext,
    LSelectBack,
    LSmallChange,
    LSetupIn,
    LSetupDisp,
    LSetupOut,
    LSelectDirect,
    Max
  };
  enum class BMode {
    BModeNon,
    BModeIn,
    BModeDisp,
    BModeSelectChange,
    BModeShoot,
    BModeClose,
    BModeMemory,
    BModeLIn,
    BModeLDisp,
    BModeLSelectNext,
    BModeLSelectBack,
    BModeLClose,
    BModeLSetupIn,
    BModeLSetupDisp,
    BModeMax
  };
  struct Bullet : Message<Bullet> {
    WIRE(1, int32_t, Id);
    WIRE(2, float, Width);
    WIRE(3, int32_t, Position);
    WIRE(4, KasVector2, DispPosition);
    WIRE(5, KasVector2, DispPosition2);
  };
  WIRE(1, enum Mode, Mode);
  WIRE(2, int32_t, Prog);
  WIRE(3, std::vector<Bullet>, Bullets);
  WIRE(4, Bullet, CurrentBullet);
  WIRE(5, int32_t, SelectNo);
  WIRE(6, enum BMode, BMode);
};

struct Ka1HsTrialWindow : Message<Ka1HsTrialWindow> {
  enum class Mode {
    ModeNon,
    ModeIn,
    ModeIn2,
    ModeDisp,
    ModeSideChange,
    ModeOut,
    ModeOut2,
    ModeLoad,
    ModeInNormal,
    ModeInSimple,
    ModeChangeNormalFaceIn,
    ModeChangeSimpleFaceIn,
    ModeChangeNormalFace2SimpleName,
    ModeChangeSimpleName2NormalFace,
    ModeChangeNormalFaceOut,
    ModeChangeSimpleFaceOut,
    ModeChangeSimpleNameIn,
    ModeChangeSimpleName,
    ModeChangeSimpleNameOut,
    ModeChangeLrSwap,
    ModeChangeFaceName,
    ModeChangeNormal2Simple,
    ModeChangeSimple2Normal,
    ModeOutNormal,
    ModeOutSimple,
    ModeMax
  };
  WIRE(1, enum Mode, Mode);
};

struct Ka1UpdateHsTrialBulletRequest : Message<Ka1UpdateHsTrialBulletRequest> {
  WIRE(1, bool, ChangeBullet);
  WIRE(2, bool, OpenBulletList);
  WIRE(3, int32_t, SelectLargeBulletNo);
  WIRE(4, bool, CloseBulletList);
  WIRE(5, bool, ShootMemory);
  WIRE(6, bool, ShootSilencer);
  WIRE(7, std::vector<KasVector2>, SilencerTrajectory);
};

/// The core expects this in each frame of a debate and of the choice of the culprit. It is empty, unless the debug menu
/// lets the player lose.
struct UpdateSaibanRequest : Message<UpdateSaibanRequest> {
  WIRE(1, bool, SpeakZero);
  WIRE(2, bool, TimeOver);
  WIRE(3, bool, ShootMemory);
  WIRE(4, bool, ShootSilencer);
};

}  // namespace Kas::Game
