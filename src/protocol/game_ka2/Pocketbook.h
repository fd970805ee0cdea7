#pragma once

#include "protocol/Message.h"

namespace Kas::GameKa2 {

struct Ka2PocketBook {
  MESSAGE(Ka2PocketBook);
  enum class Mode {
    EPocketBookMenuTop,
    EPocketBookMenuMap,
    EPocketBookMenuKotodama,
    EPocketBookMenuPresent,
    EPocketBookMenuReport,
    EPocketBookMenuReportSkillEx,
    EPocketBookMenuRegulations,
    EPocketBookMenuPet,
    EPocketBookMenuSystem,
    EPocketBookMenuBacklog,
    EPocketBookMenuKotodamaSelect,
    EPocketBookMenuPresentSelect,
    EPocketBookMenuPresentSelectPet,
    EPocketBookMenuBgEnd,
    EPocketBookMenuMax,
    EPocketBookMenuEnd,
    EPocketBookMenuNone = 255
  };
  WIRE(1, std::vector<int32_t>, PbEventState);
  WIRE(2, std::vector<int32_t>, PbMenuState);
};

struct Ka2PbTop {
  MESSAGE(Ka2PbTop);
  enum class Mode {
    EPbTopStateInit,
    EPbTopStateFrameIn,
    EPbTopStateMain,
    EPbTopStateOk,
    EPbTopStateFrameOut,
    EPbTopStateEnd,
    EPbTopStateMax
  };
};

struct Ka2PbMap {
  MESSAGE(Ka2PbMap);
  enum class Mode {
    EPbMapStateInit,
    EPbMapStateLoadingStartWait,
    EPbMapStateLoading,
    EPbMapStateFrameIn,
    EPbMapStateFrameInWait,
    EPbMapStateMain,
    EPbMapStateMoveCursor,
    EPbMapStateMapLoading,
    EPbMapStateMapLoadingStart,
    EPbMapStateOk,
    EPbMapStateFrameOutWait,
    EPbMapStateFrameOut,
    EPbMapStateEnd,
    EPbMapStateMax
  };
};

struct Ka2PbKotodama {
  MESSAGE(Ka2PbKotodama);
  enum class Mode {
    EPbKotodamaStateInit,
    EPbKotodamaStateLoadingStartWait,
    EPbKotodamaStateLoading,
    EPbKotodamaStateFrameIn,
    EPbKotodamaStateFrameInWait,
    EPbKotodamaStateMain,
    EPbKotodamaStateDetailChangeWait,
    EPbKotodamaStateDetailMain,
    EPbKotodamaStateDetailLerp,
    EPbKotodamaStateMainChangeWait,
    EPbKotodamaStateFrameOut,
    EPbKotodamaStateEnd,
    EPbKotodamaStateMax
  };
};

struct Ka2PbPresent {
  MESSAGE(Ka2PbPresent);
  enum class Mode {
    EPbPresentStateInit,
    EPbPresentStateLoadingStartWait,
    EPbPresentStateLoading,
    EPbPresentStateFrameIn,
    EPbPresentStateFrameInWait,
    EPbPresentStateMain,
    EPbPresentStateDetailChangeWait,
    EPbPresentStateDetailMain,
    EPbPresentStateDetailLerp,
    EPbPresentStateMainChangeWait,
    EPbPresentStateFrameOut,
    EPbPresentStateEnd,
    EPbPresentStateMax
  };
};

struct Ka2PbReportSkillEx {
  MESSAGE(Ka2PbReportSkillEx);
  enum class Mode {
    EPbReportSkillExStateInit,
    EPbReportSkillExStateLoadingStartWait,
    EPbReportSkillExStateLoading,
    EPbReportSkillExStateFrameIn,
    EPbReportSkillExStateFrameInWait,
    EPbReportSkillExStateMain,
    EPbReportSkillExStateDetails,
    EPbReportSkillExStateDetailLerp,
    EPbReportSkillExStateDetailsGetCheck,
    EPbReportSkillExStateDetailsGetWait,
    EPbReportSkillExStateFrameOut,
    EPbReportSkillExStateEnd,
    EPbReportSkillExStateMax
  };
};

struct Ka2PbRegulations {
  MESSAGE(Ka2PbRegulations);
  enum class Mode {
    EPbRegulationsStateInit,
    EPbRegulationsStateLoadingStartWait,
    EPbRegulationsStateLoading,
    EPbRegulationsStateFrameIn,
    EPbRegulationsStateMain,
    EPbRegulationsStateOk,
    EPbRegulationsStateFrameOut,
    EPbRegulationsStateEnd,
    EPbRegulationsStateMax
  };
};

struct Ka2PbSystem {
  MESSAGE(Ka2PbSystem);
  enum class Mode {
    EPbSystemStateInit,
    EPbSystemStateLoadingStartWait,
    EPbSystemStateLoading,
    EPbSystemStateFrameIn,
    EPbSystemStateFrameInWait,
    EPbSystemStateMain,
    EPbSystemStateOk,
    EPbSystemStateWaitLoad,
    EPbSystemStateWaitWindow,
    EPbSystemStateFrameOut,
    EPbSystemStateOptionWait,
    EPbSystemStateOption,
    EPbSystemStateEnd,
    EPbSystemStateMax
  };
  enum class MenuState {
    EPbSystemMenuTop,
    EPbSystemMenuSave,
    EPbSystemMenuLoad,
    EPbSystemMenuBackLog,
    EPbSystemMenuOption,
    EPbSystemMenuReturnMainMenu,
    EPbSystemMenuMax
  };
};

struct Ka2PbBacklog {
  MESSAGE(Ka2PbBacklog);
  enum class Mode {
    EPbBacklogStateInit,
    EPbBacklogStateFrameInWait,
    EPbBacklogStateFrameIn,
    EPbBacklogStateMain,
    EPbBacklogStateFrameOut,
    EPbBacklogStateEnd,
    EPbBacklogStateMax
  };
};

struct Ka2PbOption {
  MESSAGE(Ka2PbOption);
  enum class Mode {
    OptionDefault,
    OptionInit,
    OptionLoading,
    OptionFrameIn,
    OptionFrameIn2,
    OptionFrameInWait,
    OptionMain,
    OptionFrameOut,
    OptionEnd
  };
  WIRE(1, enum Mode, Mode);
};

struct Ka2PbPet {
  MESSAGE(Ka2PbPet);
  enum class Mode {
    PetDefault,
    PetInit,
    PetLoadingStartWait,
    PetLoading,
    PetFrameIn,
    PetFrameIn2,
    PetFrameInWait,
    PetPresentAnimationWait,
    PetMain,
    PetSanran,
    PetBye,
    PetPresent,
    PetGetInAniamtion,
    PetGet,
    PetGetOutAnimation,
    PetBye2,
    PetFrameOut,
    PetFrameOut2,
    PetEnd
  };
  enum class Status { PetStatusNormal, PetStatusDead, PetStatusSanran, PetStatusHone };
  WIRE(1, enum Mode, Mode);
  WIRE(2, enum Status, Status);
  WIRE(3, bool, CanSendPresent);
};

struct Ka2PbReport {
  MESSAGE(Ka2PbReport);
  enum class Mode {
    EPbReportStateInit,
    EPbReportStateLoadingStartWait,
    EPbReportStateLoading,
    EPbReportStateFrameIn,
    EPbReportStateFrameInWait,
    EPbReportStateMain,
    EPbReportStateMainOutWait,
    EPbReportStateDetailsInWait,
    EPbReportStateDetails,
    EPbReportStateDetailsLerp,
    EPbReportStateDetailsOutWait,
    EPbReportStateMainInWait,
    EPbReportStateDetailsSkill,
    EPbReportStateDetailsSkillDetails,
    EPbReportStateDetailsSkillOutWait,
    EPbReportStateChangeSkillExchange,
    EPbReportStateFrameOut,
    EPbReportStateEnd,
    EPbReportStateMax
  };
  WIRE(1, int32_t, NowPage);
};

struct Ka2PbRequest {
  MESSAGE(Ka2PbRequest);
  enum class PbMode {
    Top,
    Map,
    Kotodama,
    Present,
    Report,
    ReportSkillEx,
    Regulation,
    Pet,
    System,
    BackLog,
    KotodamaSelect,
    PresentSelect,
    PresentSelectPet,
    BgEnd,
    Max,
    End,
    None = 255
  };
  WIRE(1, PbMode, Mode);
};

struct Ka2SystemRequest {
  MESSAGE(Ka2SystemRequest);
  WIRE(1, bool, SaveButtonClicked);
  WIRE(2, bool, LoadButtonClicked);
  WIRE(3, bool, OptionButtonClicked);
  WIRE(4, bool, TitlebackButtonClicked);
};

struct Ka2OptionRequest {
  MESSAGE(Ka2OptionRequest);
  WIRE(1, int32_t, BgmVol);
  WIRE(2, int32_t, SeVol);
  WIRE(3, int32_t, VoiceVol);
  WIRE(4, int32_t, ActionDiff);
  WIRE(5, int32_t, InferenceDiff);
  WIRE(6, int32_t, FpsCameraAnime);
  WIRE(7, int32_t, TargetSpeed);
  WIRE(8, int32_t, CameraSpeed);
  WIRE(9, bool, EnterDefault);
};

struct Ka2PetViewRequest {
  MESSAGE(Ka2PetViewRequest);
  WIRE(1, bool, PresentButtonClicked);
  WIRE(2, bool, CleanButtonClicked);
  WIRE(3, bool, ResetButtonClicked);
};

struct Ka2RegurationRequest {
  MESSAGE(Ka2RegurationRequest);
  WIRE(1, bool, LeftPage);
  WIRE(2, bool, RightPage);
  WIRE(3, bool, Back);
};

}  // namespace Kas::GameKa2
