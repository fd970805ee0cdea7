#pragma once

#include "protocol/Message.h"
#include "protocol/game/Geometry.h"

namespace Kas::GameKa2 {

struct Ka2HsTrial : Message<Ka2HsTrial> {
  enum class Mode {
    ModeNon,
    ModeDataLoad,
    ModeNormalIn,
    ModeNormalInW,
    ModeNormalScript,
    ModeNormalOut,
    ModeNormalSimpleWindowIn,
    ModeNormalSimpleWindowOut,
    ModeNormalFaceClose,
    ModeNormalFaceCloseSimple,
    ModeNormalLoad,
    ModeNormalLoadW,
    ModeGironIn,
    ModeGironInspecial,
    ModeGironScript,
    ModeGironOut,
    ModeGironOutspecial,
    ModeGironBreak,
    ModeGironKotodamaHit,
    ModeGironKotodamaMiss,
    ModeGironTimeout,
    ModeGironDead,
    ModeGironTalkIn,
    ModeGironTalkscript,
    ModePelvaroDataLoad,
    ModeMax,
    ModeCriminalSelectIn = 120,
    ModeCriminalSelectGame,
    ModeCriminalSelectTimeout,
    ModeCriminalSelectOk,
    ModeCriminalSelectMax,
    ModeAnagram2In = 130,
    ModeAnagram2InTansaku,
    ModeAnagram2Game,
    ModeAnagram2Timeout,
    ModeAnagram2Dead,
    ModeAnagram2Clear,
    ModeAnagram2Ng,
    ModeAnagram2Max,
    ModeSpotSelectIn = 150,
    ModeSpotSelectGame,
    ModeSpotSelectTimeout,
    ModeSpotSelectOk,
    ModeSpotSelectClose,
    ModeSpotSelectMax,
    ModeMtb2In = 160,
    ModeMtb2InTansaku,
    ModeMtb2Game,
    ModeMtb2Last,
    ModeMtb2Timeout,
    ModeMtb2Win,
    ModeMtb2Lose,
    ModeMtb2Max,
    ModeHanronIn = 200,
    ModeHanronScript,
    ModeHanronOut,
    ModeHanronBreak,
    ModeHanronKotodamaHit,
    ModeHanronKotodamaMiss,
    ModeHanronTimeout,
    ModeHanronDead,
    ModeHanronHatten,
    ModeHanronGyakuHatten,
    ModeHanronTsubazeriai,
    ModeHanronTalkIn,
    ModeHanronTalkScript
  };
  WIRE(1, enum Mode, Mode);
  WIRE(2, int32_t, Proc);
  WIRE(3, bool, MtbFever);
  WIRE(4, bool, IsPelvaro);
};

struct Ka2HsTrialBullet : Message<Ka2HsTrialBullet> {
  enum class Mode {
    ModeNon,
    ModeIn,
    ModeDisp,
    ModeSelectChange,
    ModeShoot,
    ModeVib,
    ModeMemory,
    ModeClose,
    ModeLargeChange,
    ModeLDisp,
    ModeLSelectNext,
    ModeLSelectBack,
    ModeLClose,
    ModeLsetupIn,
    ModeLsetupDisp,
    ModeLsetup,
    ModeLastIn,
    ModeLastDisp,
    ModeLastBack,
    ModeLastShoot,
    ModeLSelectTouch,
    ModeMax
  };
  enum class BMode {
    BModeNon,
    BModeIn,
    BModeDisp,
    BModeSelectChange,
    BModeShoot,
    BModeShootError,
    BModeClose,
    BModeMemory,
    BModeLIn,
    BModeLDisp,
    BModeLSelectNext,
    BModeLSelectBack,
    BModeLSelectTouch,
    BModeLClose,
    BModeLSetupIn,
    BModeLSetupDisp,
    BModeLastIn,
    BModeLastPush,
    BModeLastPushEnd,
    BModeLastPressStart,
    BModeLastPress,
    BModeLastPressOut,
    BModeLastFuture,
    BModeLastShoot,
    BModeClose10,
    BModeMax
  };
  struct Bullet : Message<Bullet> {
    WIRE(1, int32_t, Id);
    WIRE(2, float, Width);
    WIRE(3, int32_t, Position);
    WIRE(4, Game::KasVector2, DispPosition);
    WIRE(5, Game::KasVector2, DispPosition2);
  };
  WIRE(1, enum Mode, Mode);
  WIRE(2, int32_t, Prog);
  WIRE(3, std::vector<Bullet>, Bullets);
  WIRE(4, Bullet, CurrentBullet);
  WIRE(5, int32_t, SelectNo);
  WIRE(6, enum BMode, BMode);
};

struct Ka2HsTrialComplete : Message<Ka2HsTrialComplete> {
  enum class Mode { ModeNon, ModeLoad, ModeEffect, ModeDisp, ModeBreak, ModeBlack, ModeMax };
  WIRE(1, enum Mode, Mode);
  WIRE(2, bool, PlayFlag);
};

struct Ka2HsTrialWindow : Message<Ka2HsTrialWindow> {
  WIRE(1, int32_t, Mode);
};

/// The duel of rebuttals and its blades.
struct Ka2HsHanron : Message<Ka2HsHanron> {
  enum class SwordMode {
    Non,
    HanronIn,
    HanronDisp,
    HanronOut,
    HanronRet,
    HanronChange,
    HanronKotodamaChange,
    HanronSlash,
    KotodamaIn,
    KotodamaDisp,
    KotodamaOut,
    KotodamaRet,
    KotodamaHanronRet,
    KotodamaChange,
    KotodamaHanronChange,
    KotodamaSetSetup,
    KotodamaSetIn,
    KotodamaSetOut,
    KotodamaSetDisp,
    KotodamaSetChangeNext,
    KotodamaSetChangeBack
  };
  WIRE(1, enum SwordMode, SwordMode);
  WIRE(2, int32_t, SwordMax);
};

/// The comic that sums up a case.
struct Ka2ClimaxInfer : Message<Ka2ClimaxInfer> {
  WIRE(1, bool, Active);
  WIRE(2, int32_t, Mode);
};

struct Ka2UpdateTrialRequest : Message<Ka2UpdateTrialRequest> {
  WIRE(1, bool, ChangeBullet);
  WIRE(2, bool, OpenBulletList);
  WIRE(3, int32_t, SelectLargeBulletNo);
  WIRE(4, bool, CloseBulletList);
  WIRE(5, bool, ShootMemory);
  WIRE(6, bool, ShootSilencer);
  WIRE(7, std::vector<Game::KasVector2>, SilencerTrajectory);
};

struct Ka2UpdateClimaxInferRequest : Message<Ka2UpdateClimaxInferRequest> {
  WIRE(1, int32_t, PosX);
  WIRE(2, int32_t, PosY);
  WIRE(3, bool, Pushed);
  WIRE(4, bool, Dragging);
  WIRE(6, bool, StartDragging);
  WIRE(5, int32_t, DragDeltaX);
};

struct Ka2UpdateHanronRequest : Message<Ka2UpdateHanronRequest> {
  WIRE(1, bool, DebugForceWin);
  WIRE(2, bool, DebugForceTsubazeriai);
  WIRE(3, int32_t, SelectedSword);
  WIRE(4, bool, Touch);
  WIRE(5, bool, Dragged);
};

struct Ka2UpdateSpotSelectRequest : Message<Ka2UpdateSpotSelectRequest> {
  WIRE(1, float, X);
  WIRE(2, float, Y);
};

}  // namespace Kas::GameKa2
