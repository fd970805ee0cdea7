#pragma once

#include "protocol/Message.h"

namespace Kas::GameKa2 {

struct Ka2KotodamaInfoList : Message<Ka2KotodamaInfoList> {
  struct Ka2KotodamaInfo : Message<Ka2KotodamaInfo> {
    WIRE(1, int32_t, Id);
    WIRE(2, std::string, Name);
  };
  WIRE(1, std::vector<Ka2KotodamaInfo>, KotodamaList);
  WIRE(2, bool, IsSelectMode);
};

struct Ka2KotodamaDetail : Message<Ka2KotodamaDetail> {
  WIRE(1, int32_t, Id);
  WIRE(2, int32_t, No);
  WIRE(3, std::string, Name);
  WIRE(4, std::string, Desc);
  WIRE(5, bool, IsSelectMode);
};

struct Ka2KotodamaViewRequest : Message<Ka2KotodamaViewRequest> {
  WIRE(1, bool, Select);
  WIRE(2, bool, Enter);
  WIRE(3, int32_t, SelectId);
  WIRE(4, bool, LeftItem);
  WIRE(5, bool, RightItem);
  WIRE(6, bool, Back);
  WIRE(7, bool, Post);
};

struct Ka2PresentInfoList : Message<Ka2PresentInfoList> {
  struct Ka2PresentInfo : Message<Ka2PresentInfo> {
    WIRE(1, int32_t, Id);
    WIRE(2, std::string, Name);
    WIRE(3, bool, Get);
    WIRE(4, int32_t, Count);
  };
  WIRE(1, std::vector<Ka2PresentInfo>, PresentList);
  WIRE(2, bool, IsSelectMode);
};

struct Ka2PresentDetail : Message<Ka2PresentDetail> {
  WIRE(1, int32_t, Id);
  WIRE(2, int32_t, No);
  WIRE(3, std::string, Name);
  WIRE(4, std::string, Desc);
};

struct Ka2PresentViewRequest : Message<Ka2PresentViewRequest> {
  WIRE(1, bool, Select);
  WIRE(2, bool, Enter);
  WIRE(3, int32_t, SelectId);
  WIRE(4, bool, LeftItem);
  WIRE(5, bool, RightItem);
  WIRE(6, bool, Back);
  WIRE(7, bool, Post);
};

struct Ka2MapInfo : Message<Ka2MapInfo> {
  WIRE(1, int32_t, Id);
  WIRE(2, int32_t, Map);
  WIRE(3, bool, Omit);
  WIRE(4, int32_t, X);
  WIRE(5, int32_t, Y);
  WIRE(6, std::string, Name);
  WIRE(7, int32_t, Chara);
  WIRE(8, int32_t, Mapflag);
};

struct Ka2UpdateMapRequest : Message<Ka2UpdateMapRequest> {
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

struct Ka2BacklogInfoList : Message<Ka2BacklogInfoList> {
  struct Ka2Font : Message<Ka2Font> {
    WIRE(1, int32_t, Code);
    WIRE(2, int32_t, Type);
    WIRE(3, int32_t, Width);
  };
  struct Ka2BacklogInfo : Message<Ka2BacklogInfo> {
    WIRE(1, int32_t, Id);
    WIRE(2, int32_t, Kind);
    WIRE(3, std::vector<Ka2Font>, Fonts);
    WIRE(4, int32_t, Color);
    WIRE(5, int32_t, Chara);
  };
  WIRE(1, std::vector<Ka2BacklogInfo>, BacklogList);
};

}  // namespace Kas::GameKa2
