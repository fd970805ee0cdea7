#pragma once

#include "protocol/Message.h"

namespace Kas::Game {

struct KotodamaInfoList {
  MESSAGE(KotodamaInfoList);
  struct KotodamaInfo {
    MESSAGE(KotodamaInfo);
    WIRE(1, int32_t, Id);
    WIRE(2, std::string, Name);
  };
  WIRE(1, std::vector<KotodamaInfo>, KotodamaList);
  WIRE(2, bool, IsSelectMode);
};

struct KotodamaDetail {
  MESSAGE(KotodamaDetail);
  WIRE(1, int32_t, Id);
  WIRE(2, int32_t, No);
  WIRE(3, std::string, Name);
  WIRE(4, std::string, Desc);
  WIRE(5, bool, IsSelectMode);
};

struct KotodamaViewRequest {
  MESSAGE(KotodamaViewRequest);
  WIRE(1, bool, Select);
  WIRE(2, bool, Enter);
  WIRE(3, int32_t, SelectId);
  WIRE(4, bool, LeftItem);
  WIRE(5, bool, RightItem);
  WIRE(6, bool, Back);
  WIRE(7, bool, Post);
};

/// Only logged.
struct PbKotodamaList {
  MESSAGE(PbKotodamaList);
  struct PbKotodama {
    MESSAGE(PbKotodama);
    WIRE(1, int32_t, ListNo);
    WIRE(2, std::vector<int32_t>, Name);
  };
  WIRE(1, std::vector<struct PbKotodama>, PbKotodama);
};

struct PresentInfoList {
  MESSAGE(PresentInfoList);
  struct PresentInfo {
    MESSAGE(PresentInfo);
    WIRE(1, int32_t, Id);
    WIRE(2, std::string, Name);
    WIRE(3, bool, Get);
    WIRE(4, int32_t, Count);
  };
  WIRE(1, std::vector<PresentInfo>, PresentList);
  WIRE(2, bool, IsSelectMode);
};

struct PresentDetail {
  MESSAGE(PresentDetail);
  WIRE(1, int32_t, Id);
  WIRE(2, int32_t, No);
  WIRE(3, std::string, Name);
  WIRE(4, std::string, Desc);
};

struct PresentViewRequest {
  MESSAGE(PresentViewRequest);
  WIRE(1, bool, Select);
  WIRE(2, bool, Enter);
  WIRE(3, int32_t, SelectId);
  WIRE(4, bool, LeftItem);
  WIRE(5, bool, RightItem);
  WIRE(6, bool, Back);
  WIRE(7, bool, Post);
};

struct ReportInfoList {
  MESSAGE(ReportInfoList);
  struct ReportInfo {
    MESSAGE(ReportInfo);
    WIRE(1, int32_t, Id);
    WIRE(2, bool, Dead);
    WIRE(3, int32_t, Page);
    WIRE(4, bool, Star);
  };
  WIRE(1, std::vector<ReportInfo>, ReportList);
};

struct ReportChangeInfo {
  MESSAGE(ReportChangeInfo);
  WIRE(1, int32_t, SelectId);
};

struct ReportViewRequest {
  MESSAGE(ReportViewRequest);
  WIRE(1, bool, Select);
  WIRE(2, bool, Enter);
  WIRE(3, int32_t, SelectId);
  WIRE(4, bool, LeftChara);
  WIRE(5, bool, RightChara);
  WIRE(6, bool, LeftPage);
  WIRE(7, bool, RightPage);
  WIRE(8, bool, Back);
};

struct MapInfo {
  MESSAGE(MapInfo);
  WIRE(1, int32_t, Id);
  WIRE(2, int32_t, Map);
  WIRE(3, bool, Omit);
  WIRE(4, int32_t, X);
  WIRE(5, int32_t, Y);
  WIRE(6, std::string, Name);
  WIRE(7, int32_t, Chara);
  WIRE(8, int32_t, Mapflag);
};

struct UpdateMapRequest {
  MESSAGE(UpdateMapRequest);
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

struct MapRequest {
  MESSAGE(MapRequest);
  WIRE(1, bool, IsOpen);
};

struct BacklogInfoList {
  MESSAGE(BacklogInfoList);
  struct Font {
    MESSAGE(Font);
    WIRE(1, int32_t, Code);
    WIRE(2, int32_t, Type);
    WIRE(3, int32_t, Width);
  };
  struct BacklogInfo {
    MESSAGE(BacklogInfo);
    WIRE(1, int32_t, Id);
    WIRE(2, int32_t, Kind);
    WIRE(3, std::vector<Font>, Fonts);
    WIRE(4, int32_t, Color);
    WIRE(5, int32_t, Chara);
  };
  WIRE(1, std::vector<BacklogInfo>, BacklogList);
};

}  // namespace Kas::Game
