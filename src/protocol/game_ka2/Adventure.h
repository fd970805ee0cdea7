#pragma once

#include "protocol/Message.h"
#include "protocol/game_ka2/Galleries.h"

namespace Kas::GameKa2 {

struct Ka2AdvBriefing : Message<Ka2AdvBriefing> {
  enum class Mode {
    EBriefingStateInit,
    EBriefingStateLoading,
    EBriefingStateFrameIn,
    EBriefingStateFrameInWait,
    EBriefingStateMain,
    EBriefingStateSkillSet,
    EBriefingStatePocketBookInWait,
    EBriefingStatePocketBookWait,
    EBriefingStatePocketBookOutWait,
    EBriefingStateWindowReturnMainMenu,
    EBriefingStateWindowDifficult,
    EBriefingStateWindowNextScene,
    EBriefingStateHelp,
    EBriefingStateFrameOut,
    EBriefingStateEnd,
    EBriefingStateMax
  };
  struct Skill : Message<Skill> {
    WIRE(1, int32_t, Id);
    WIRE(2, std::vector<int32_t>, Name);
    WIRE(3, int32_t, Sp);
    WIRE(4, bool, Equipped);
  };
  WIRE(1, enum Mode, Mode);
  WIRE(2, std::vector<Skill>, Skills);
  WIRE(3, int32_t, Chapter);
};

struct Ka2UpdateAdvBriefingRequest : Message<Ka2UpdateAdvBriefingRequest> {
  WIRE(1, int32_t, SelectMain);
  WIRE(2, int32_t, SelectSkill);
};

struct Ka2AdvResult : Message<Ka2AdvResult> {
  enum class Mode {
    EResultStateInit,
    EResultStateLoading,
    EResultStateFrameIn,
    EResultStateFrameInFadeWait,
    EResultStateFrameInHankoWait,
    EResultStateFrameInMenuWait,
    EResultStateFrameInGradeWait,
    EResultStateFrameInBigHankoWait,
    EResultStateFrameInMedalWait,
    EResultStateFrameInMedalSkillWait,
    EResultStateMain,
    EResultStateDetails,
    EResultStateFrameOut,
    EResultStateEnd,
    EResultStateMax = 15
  };
  enum class Type { EResultTypeSaiban, EResultTypeMainMenu, EResultTypeMax };
  WIRE(1, enum Mode, Mode);
  WIRE(2, enum Type, Type);
  WIRE(3, int32_t, PhaseMax);
};

struct Ka2UpdateAdvResultRequest : Message<Ka2UpdateAdvResultRequest> {
  WIRE(1, int32_t, Select);
};

struct Ka2AdvVending : Message<Ka2AdvVending> {
  enum class Mode {
    EVendingStateInit,
    EVendingStateLoading,
    EVendingStateFrameIn,
    EVendingStateFrameInWait,
    EVendingStateMain,
    EVendingStateBuyWindow,
    EVendingStateGet,
    EVendingStatePocketBookInInit,
    EVendingStatePocketBook,
    EVendingStatePocketBookOutWait,
    EVendingStateHelpInInit,
    EVendingStateHelp,
    EVendingStateHelpOutWait,
    EVendingStateFrameOut,
    EVendingStateEnd,
    EVendingStateMax
  };
  WIRE(1, enum Mode, Mode);
  WIRE(2, std::vector<Ka2GalleryItem>, Items);
};

struct Ka2UpdateAdvVendingRequest : Message<Ka2UpdateAdvVendingRequest> {
  WIRE(1, int32_t, Select);
};

struct Ka2CheckWindow : Message<Ka2CheckWindow> {
  enum class Mode {
    ECheckWindowStateInit,
    ECheckWindowStateFrameIn,
    ECheckWindowStateFrameInWait,
    ECheckWindowStateMain,
    ECheckWindowStateFrameOut,
    ECheckWindowStateEnd,
    ECheckWindowtateMax
  };
  enum class Type {
    ECheckWindowTypeOk,
    ECheckWindowTypeYesAndNo,
    ECheckWindowTypeOkMedal,
    ECheckWindowTypeYesAndNoMedal,
    ECheckWindowTypeMax
  };
  WIRE(1, enum Mode, Mode);
  WIRE(2, enum Type, Type);
  WIRE(3, std::vector<int32_t>, Codes);
  WIRE(4, int32_t, Line);
  WIRE(5, bool, IsCenter);
  WIRE(6, int32_t, DispMedal);
  WIRE(7, bool, IsMiddle);
};

struct Ka2UpdateCheckWindowRequest : Message<Ka2UpdateCheckWindowRequest> {
  WIRE(1, int32_t, Select);
};

struct Ka2DiffWindow : Message<Ka2DiffWindow> {
  enum class Mode {
    EdiffWindowStateInit,
    EdiffWindowStateFrameIn,
    EdiffWindowStateFrameInWait,
    EdiffWindowStateMain,
    EdiffWindowStateFrameOut,
    EdiffWindowStateEnd,
    EdiffWindowStateMax
  };
  enum class CursorMode { EdiffSelectTypeInference, EdiffSelectTypeAction, EdiffSelectTypeOk, EdiffSelectTypeMax };
  WIRE(1, enum Mode, Mode);
  WIRE(2, enum CursorMode, CursorMode);
  WIRE(3, std::vector<int32_t>, Desc);
};

struct Ka2UpdateDiffWindowRequest : Message<Ka2UpdateDiffWindowRequest> {
  WIRE(1, int32_t, SelectInference);
  WIRE(2, int32_t, SelectAction);
};

struct Ka2UpdateSelectRequest : Message<Ka2UpdateSelectRequest> {
  WIRE(1, int32_t, Select);
};

struct Ka2Help : Message<Ka2Help> {
  enum class Mode {
    HelpDefault,
    HelpInit,
    HelpLoading,
    HelpFrameIn,
    HelpFrameInWait,
    HelpMain,
    HelpLeap,
    HelpFrameOut,
    HelpEnd
  };
  WIRE(1, enum Mode, Mode);
};

struct Ka2HelpInfo : Message<Ka2HelpInfo> {
  WIRE(1, std::string, Message);
  WIRE(2, std::string, Header);
};

/// The progress of setting up the background's model, behind its curtain.
struct Ka2HsBgmodel : Message<Ka2HsBgmodel> {
  enum class Mode {
    HsBgmodelModeNon,
    HsBgmodelModeStart,
    HsBgmodelModeDisp,
    HsBgmodelModeStart2,
    HsBgmodelModeStartBg,
    HsBgmodelModeStartShadow,
    HsBgmodelModeStartFade,
    HsBgmodelModeStartMotion,
    HsBgmodelModeMax
  };
  WIRE(1, enum Mode, Mode);
  WIRE(2, int32_t, Step);
  WIRE(3, int32_t, Cnt);
};

/// The prize machine.
struct Ka2Lotterbox : Message<Ka2Lotterbox> {
  WIRE(1, int32_t, Mode);
};

}  // namespace Kas::GameKa2
