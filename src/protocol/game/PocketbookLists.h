#pragma once

#include "protocol/Message.h"

namespace Kas::Game {

struct KotodamaInfoList : Message<KotodamaInfoList> {
  struct KotodamaInfo : Message<KotodamaInfo> {
    WIRE(1, int32_t, Id);
    WIRE(2, std::string, Name);
  };
  WIRE(1, std::vector<KotodamaInfo>, KotodamaList);
  WIRE(2, bool, IsSelectMode);
};

struct KotodamaDetail : Message<KotodamaDetail> {
  WIRE(1, int32_t, Id);
  WIRE(2, int32_t, No);
  WIRE(3, std::string, Name);
  WIRE(4, std::string, Desc);
  WIRE(5, bool, IsSelectMode);
};

struct KotodamaViewRequest : Message<KotodamaViewRequest> {
  WIRE(1, bool, Select);
  WIRE(2, bool, Enter);
  WIRE(3, int32_t, SelectId);
  WIRE(4, bool, LeftItem);
  WIRE(5, bool, RightItem);
  WIRE(6, bool, Back);
  WIRE(7, bool, Post);
};

/// Only logged.
struct PbKotodamaList : Message<PbKotodamaList> {
  struct PbKotodama : Message<PbKotodama> {
    WIRE(1, int32_t, ListNo);
    WIRE(2, std::vector<int32_t>, Name);
  };
  WIRE(1, std::vector<struct PbKotodama>, PbKotodama);
};

struct PresentInfoList : Message<PresentInfoList> {
  struct PresentInfo : Message<PresentInfo> {
    WIRE(1, int32_t, Id);
    WIRE(2, std::string, Name);
    WIRE(3, bool, Get);
    WIRE(4, int32_t, Count);
  };
  WIRE(1, std::vector<PresentInfo>, PresentList);
  WIRE(2, bool, IsSelectMode);
};

struct PresentDetail : Message<PresentDetail> {
  WIRE(1, int32_t, Id);
  WIRE(2, int32_t, No);
  WIRE(3, std::string, Name);
  WIRE(4, std::string, Desc);
};

struct PresentViewRequest : Message<PresentViewRequest> {
  WIRE(1, bool, Select);
  WIRE(2, bool, Enter);
  WIRE(3, int32_t, SelectId);
  WIRE(4, bool, LeftItem);
  WIRE(5, bool, RightItem);
  WIRE(6, bool, Back);
  WIRE(7, bool, Post);
};

struct ReportInfoList : Message<ReportInfoList> {
  struct ReportInfo : Message<ReportInfo> {
    WIRE(1, int32_t, Id);
    WIRE(2, bool, Dead);
    WIRE(3, int32_t, Page);
    WIRE(4, bool, Star);
  };
  WIRE(1, std::vector<ReportInfo>, ReportList);
};

struct ReportChangeInfo : Message<ReportChangeInfo> {
  WIRE(1, int32_t, SelectId);
};

struct ReportViewRequest : Message<ReportViewRequest> {
  WIRE(1, bool, Select);
  WIRE(2, bool, Enter);
  WIRE(3, int32_t, SelectId);
  WIRE(4, bool, LeftChara);
  WIRE(5, bool, RightChara);
  WIRE(6, bool, LeftPage);
  WIRE(7, bool, RightPage);
  WIRE(8, bool, Back);
};

struct MapInfo : Message<MapInfo> {
  WIRE(1, int32_t, Id);
  WIRE(2, int32_t, Map);
  WIRE(3, bool, Omit);
  WIRE(4, int32_t, X);
  WIRE(5, int32_t, Y);
  WIRE(6, std::string, Name);
  WIRE(7, int32_t, Chara);
  WIRE(8, int32_t, Mapflag);
};

struct UpdateMapRequest : Message<UpdateMapRequest> {
  WIRE(1, bool, Select);
  WIRE(2, bool, Enter);
  WIRE(3, int32_t, SelectId);
  WIRE(4, int32_t, SelectMap);
  WIRE(5, bool, LeftFloor);
  WIRE(6, bool, RightFloor);
  WIRE(7, bool, SetFloor);
  WIRE(8, bool, Back);
  WIRE(9, bool, Tansaku);
  WIRE(10, int32_t, SelectObj);
  WIRE(11, int32_t, SelectStart);
};

struct MapRequest : Message<MapRequest> {
  WIRE(1, bool, IsOpen);
};

struct BacklogInfoList : Message<BacklogInfoList> {
  struct Font : Message<Font> {
    WIRE(1, int32_t, Code);
    WIRE(2, int32_t, Type);
    WIRE(3, int32_t, Width);
  };
  struct BacklogInfo : Message<BacklogInfo> {
    WIRE(1, int32_t, Id);
    WIRE(2, int32_t, Kind);
    WIRE(3, std::vector<Font>, Fonts);
    WIRE(4, int32_t, Color);
    WIRE(5, int32_t, Chara);
  };
  WIRE(1, std::vector<BacklogInfo>, BacklogList);
};

}  // namespace Kas::Game
