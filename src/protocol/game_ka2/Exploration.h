#pragma once

#include "protocol/Message.h"

namespace Kas::GameKa2 {

/// The progress of an investigation.
struct Ka2HsTansaku : Message<Ka2HsTansaku> {
  enum class PadType { Walk, WalkLr, CameraLr, MapMove, Quenfold, Escapse };
  enum class NameMode { Non, Wait, In, Disp, Out, Ok, Change, Free };
  enum class ScrMode {
    ScrNon,
    ScrLoad,
    ScrFadein,
    ScrDisp,
    ScrFadeout,
    ScrReturn,
    ScrSelFadein,
    ScrSelDsip,
    ScrSelFadeout,
    ScrSelReturn,
    ScrIconFadein,
    ScrIconDisp,
    ScrIconFadeout,
    ScrStopFadein,
    ScrStopDisp,
    ScrStopFadeout
  };
  WIRE(1, bool, Initialized);
  WIRE(2, int32_t, Mode);
  WIRE(3, int32_t, Sync);
  WIRE(4, enum PadType, PadType);
  WIRE(5, enum NameMode, NameMode);
  WIRE(6, int32_t, NameType);
  WIRE(7, enum ScrMode, ScrMode);
};

/// The investigation of rooms, corridors and the island.
struct Ka2Tansaku : Message<Ka2Tansaku> {
  WIRE(1, bool, IsCorridor);
  WIRE(2, Ka2HsTansaku, TansakuState);
};

/// Never sent.
struct Ka2UpdateWorldMapRequest : Message<Ka2UpdateWorldMapRequest> {};

/// The escape puzzles with their items, locks and passwords.
struct Ka2Escape : Message<Ka2Escape> {
  enum class Mode {
    EscapeDefault,
    EscapeInit,
    EscapeLoadCheck,
    EscapeStartWait = 100,
    EscapeItemDetail = 110,
    EscapeScriptWait1 = 180,
    EscapeScriptWait2 = 190,
    EscapeFadeOut = 200,
    EscapeEnd = 210,
    EscapeNumberPre = 300,
    EscapeNumberInit,
    EscapeNumberWait,
    EscapeNumberCursor = 310,
    EscapeNumberInputWait = 315,
    EscapeNumberComplete = 320,
    EscapeNumberEnd1,
    EscapeNumberEnd2,
    EscapePasswordPre = 400,
    EscapePasswordInit2,
    EscapePasswordInputWait = 410,
    EscapePasswordInputWait2,
    EscapePasswordCompletePre,
    EscapePasswordComplete = 420
  };
  WIRE(1, enum Mode, Mode);
  WIRE(2, bool, IsCenter);
};

struct Ka2EscapeRequest : Message<Ka2EscapeRequest> {
  WIRE(1, bool, Open);
  WIRE(2, bool, Close);
  WIRE(3, bool, Useon);
  WIRE(4, bool, Useoff);
  WIRE(5, int32_t, SelectId);
  WIRE(6, bool, UpCursor);
  WIRE(7, bool, DownCursor);
  WIRE(8, bool, Select);
  WIRE(9, bool, Enter);
  WIRE(10, std::string, Password);
  WIRE(11, int32_t, PosX);
  WIRE(12, int32_t, PosY);
};

/// The side-scrolling game.
struct Ka2Quenfold : Message<Ka2Quenfold> {
  WIRE(1, bool, Active);
  WIRE(2, int32_t, Mode);
  WIRE(3, bool, IsPause);
};

struct Ka2UpdateQuenfoldRequest : Message<Ka2UpdateQuenfoldRequest> {
  WIRE(1, float, MoveX);
};

/// The mascot's action game.
struct Ka2PomeliGame : Message<Ka2PomeliGame> {
  enum class PomeliMode {
    PomeliModeLoadinit,
    PomeliModeLoad,
    PomeliModeLoading,
    PomeliModeGame,
    PomeliModeFade,
    PomeliModeStageselect,
    PomeliModeEqip,
    PomeliModeResult,
    PomeliModeCresit,
    PomeliModeTitle,
    PomeliModeEnd,
    PomeliModeDebug,
    PomeliModeUnknown = 999
  };
  enum class SceneMode {
    SceneModeStageselect,
    SceneModeLevelselect,
    SceneModeGame,
    SceneModeEquip,
    SceneModeTitle,
    SceneModeEnd,
    SceneModeUnknown = 999
  };
  enum class GameMode {
    ModeInit,
    ModeLoad,
    ModeGameinit,
    ModeStart,
    ModeWavedisp,
    ModeMain,
    ModeDead,
    ModeMahou,
    ModeResult,
    ModePause,
    ModeSyungoku,
    ModeClearinit,
    ModeClear0,
    ModeClear,
    ModeEnd,
    ModeFinish,
    ModeUnknown = 999
  };
  WIRE(1, enum PomeliMode, PomeliMode);
  WIRE(2, enum SceneMode, SceneMode);
  WIRE(3, enum GameMode, GameMode);
  WIRE(4, bool, BackReady);
  WIRE(5, bool, TouchReady);
  WIRE(6, bool, CloseReady);
  WIRE(7, bool, EquipmentSelect);
  WIRE(8, bool, EquipmentListReady);
  WIRE(9, bool, GameMoveReady);
  WIRE(10, bool, GamePause);
};

struct Ka2PomeliGameRequest : Message<Ka2PomeliGameRequest> {
  WIRE(1, bool, TitleStart);
  WIRE(2, int32_t, StageselectNo);
  WIRE(3, bool, StageselectTouch);
  WIRE(4, int32_t, EquipmentNo);
  WIRE(5, int32_t, EquipmentSelect);
  WIRE(6, bool, EquipmentDecision);
  WIRE(7, bool, LevelselectLeft);
  WIRE(8, bool, LevelselectRight);
  WIRE(9, int32_t, GamePause);
  WIRE(10, bool, EndTouch);
};

struct Ka2PomeliEquipmentInfoList : Message<Ka2PomeliEquipmentInfoList> {
  struct Ka2PomeliEquipmentInfo : Message<Ka2PomeliEquipmentInfo> {
    WIRE(1, int32_t, Id);
    WIRE(2, bool, Selected);
    WIRE(3, std::string, Name);
    WIRE(4, std::string, Desc);
  };
  WIRE(1, std::vector<Ka2PomeliEquipmentInfo>, EquipmentList);
};

struct Ka2PomeliDebugRequest : Message<Ka2PomeliDebugRequest> {
  WIRE(1, bool, UnlockAllItems);
};

}  // namespace Kas::GameKa2
