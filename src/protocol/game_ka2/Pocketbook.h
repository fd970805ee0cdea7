#pragma once

#include "protocol/Message.h"

namespace Kas::GameKa2 {

struct Ka2PocketBook : Message<Ka2PocketBook> {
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

struct Ka2PbTop : Message<Ka2PbTop> {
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

struct Ka2PbMap : Message<Ka2PbMap> {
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

struct Ka2PbKotodama : Message<Ka2PbKotodama> {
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

struct Ka2PbPresent : Message<Ka2PbPresent> {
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

struct Ka2PbReportSkillEx : Message<Ka2PbReportSkillEx> {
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

struct Ka2PbRegulations : Message<Ka2PbRegulations> {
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

struct Ka2PbSystem : Message<Ka2PbSystem> {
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

struct Ka2PbBacklog : Message<Ka2PbBacklog> {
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

struct Ka2PbOption : Message<Ka2PbOption> {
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

struct Ka2PbPet : Message<Ka2PbPet> {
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

struct Ka2PbReport : Message<Ka2PbReport> {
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

struct Ka2PbRequest : Message<Ka2PbRequest> {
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

struct Ka2SystemRequest : Message<Ka2SystemRequest> {
  WIRE(1, bool, SaveButtonClicked);
  WIRE(2, bool, LoadButtonClicked);
  WIRE(3, bool, OptionButtonClicked);
  WIRE(4, bool, TitlebackButtonClicked);
};

struct Ka2OptionRequest : Message<Ka2OptionRequest> {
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

struct Ka2PetViewRequest : Message<Ka2PetViewRequest> {
  WIRE(1, bool, PresentButtonClicked);
  WIRE(2, bool, CleanButtonClicked);
  WIRE(3, bool, ResetButtonClicked);
};

struct Ka2RegurationRequest : Message<Ka2RegurationRequest> {
  WIRE(1, bool, LeftPage);
  WIRE(2, bool, RightPage);
  WIRE(3, bool, Back);
};

}  // namespace Kas::GameKa2
