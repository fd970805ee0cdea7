#pragma once

#include "protocol/Message.h"

namespace Kas::Game {

/// The handbook's open page, and the next one.
struct PbState : Message<PbState> {
  WIRE(1, bool, CanOpenPb);
  WIRE(2, bool, CanOpenLog);
  WIRE(3, int32_t, Current);
  WIRE(4, int32_t, Next);
  WIRE(5, bool, IsSelectMode);
};

struct PbRequest : Message<PbRequest> {
  enum class PbMode {
    Top,
    Map,
    Kotodama,
    Item,
    Report,
    Regulation,
    System,
    Save,
    Load,
    Backlog,
    Option,
    TitleBack,
    Size,
    SelectKotodama,
    SelectItem,
    Loading,
    Close
  };
  WIRE(2, PbMode, Mode);
};

struct PbData : Message<PbData> {
  WIRE(1, int32_t, PageInCount);
  WIRE(2, int32_t, PageOutCount);
};

struct Ka1PbCommon : Message<Ka1PbCommon> {
  enum class Mode {
    PbListModeListIn,
    PbListModeList,
    PbListModeListOut,
    PbListModeListBack,
    PbListModeListDecide,
    PbListModeListDecideSel,
    PbListModeListCancel,
    PbListModeListClose,
    PbListModeDetailsIn,
    PbListModeDetails,
    PbListModeDetailsCancel,
    PbListModeDetailsClose,
    PbListModeMax
  };
  WIRE(1, struct PbData, PbData);
};

struct Ka1PbKotodama : Message<Ka1PbKotodama> {
  WIRE(1, Ka1PbCommon::Mode, Mode);
};

struct Ka1PbPresent : Message<Ka1PbPresent> {
  WIRE(1, Ka1PbCommon::Mode, Mode);
};

struct Ka1PbReport : Message<Ka1PbReport> {
  WIRE(1, Ka1PbCommon::Mode, Mode);
};

struct Ka1PbMap : Message<Ka1PbMap> {
  enum class Mode {
    PbMapModeIn,
    PbMapModeIn2,
    PbMapModeMain,
    PbMapModeMove,
    PbMapModeMapChangeL,
    PbMapModeMapChangeR,
    PbMapModeMapLoad,
    PbMapModeMapLoadEnd,
    PbMapModeScaleChange,
    PbMapModeCancel,
    PbMapModeClose,
    PbMapModeMax
  };
  WIRE(1, enum Mode, Mode);
};

struct Ka1PbSystem : Message<Ka1PbSystem> {
  enum class Mode { PbTopsysMain, PbTopsysDecide, PbTopsysSave, PbTopsysLoad, PbTopsysTitle, PbTopsysMax };
  WIRE(1, enum Mode, Mode);
};

struct Ka1PbTop : Message<Ka1PbTop> {
  enum class Mode { PbTopsysMain, PbTopsysDecide, PbTopsysSave, PbTopsysLoad, PbTopsysTitle, PbTopsysMax };
  WIRE(1, enum Mode, Mode);
};

/// Never sent.
struct RegurationRequest : Message<RegurationRequest> {
  WIRE(1, bool, LeftPage);
  WIRE(2, bool, RightPage);
  WIRE(3, bool, Back);
};

}  // namespace Kas::Game
