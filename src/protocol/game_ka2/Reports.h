#pragma once

#include "protocol/Message.h"

namespace Kas::GameKa2 {

struct Ka2ReportGaugeInfo : Message<Ka2ReportGaugeInfo> {
  WIRE(1, int32_t, Hp);
  WIRE(2, int32_t, Sp);
};

struct Ka2ReportSkillInfoList : Message<Ka2ReportSkillInfoList> {
  struct Ka2ReportSkillInfo : Message<Ka2ReportSkillInfo> {
    WIRE(1, int32_t, Id);
    WIRE(2, std::string, Name);
    WIRE(3, int32_t, Kakera);
    WIRE(4, bool, IsGet);
  };
  WIRE(1, std::vector<Ka2ReportSkillInfo>, SkillList);
};

struct Ka2ReportSkillDetail : Message<Ka2ReportSkillDetail> {
  WIRE(1, int32_t, Id);
  WIRE(2, int32_t, No);
  WIRE(3, std::string, Name);
  WIRE(4, std::string, Desc);
};

struct Ka2ReportSkillExInfoList : Message<Ka2ReportSkillExInfoList> {
  struct Ka2ReportSkillExInfo : Message<Ka2ReportSkillExInfo> {
    WIRE(1, int32_t, Id);
    WIRE(2, std::string, Name);
    WIRE(3, int32_t, Kakera);
    WIRE(4, bool, IsGet);
  };
  WIRE(1, std::vector<Ka2ReportSkillExInfo>, SkillexList);
  WIRE(1000, bool, CostTokens);  // whether skills cost tokens, as other purchases do; only our own core sends it
};

struct Ka2ReportSkillExDetail : Message<Ka2ReportSkillExDetail> {
  WIRE(1, int32_t, Id);
  WIRE(2, int32_t, No);
  WIRE(3, std::string, Name);
  WIRE(4, std::string, Desc);
};

struct Ka2ReportViewRequest : Message<Ka2ReportViewRequest> {
  WIRE(1, bool, Select);
  WIRE(2, bool, Enter);
  WIRE(3, int32_t, SelectId);
  WIRE(4, bool, LeftChara);
  WIRE(5, bool, RightChara);
  WIRE(6, bool, LeftPage);
  WIRE(7, bool, RightPage);
  WIRE(8, bool, Back);
};

struct Ka2ReportSkillViewRequest : Message<Ka2ReportSkillViewRequest> {
  WIRE(1, bool, Select);
  WIRE(2, bool, Enter);
  WIRE(3, int32_t, SelectId);
  WIRE(4, bool, LeftItem);
  WIRE(5, bool, RightItem);
  WIRE(6, bool, Back);
};

struct Ka2ReportSkillExViewRequest : Message<Ka2ReportSkillExViewRequest> {
  WIRE(1, bool, Select);
  WIRE(2, bool, Enter);
  WIRE(3, int32_t, SelectId);
  WIRE(4, bool, LeftItem);
  WIRE(5, bool, RightItem);
  WIRE(6, bool, Back);
  WIRE(7, bool, Buy);
};

struct Ka2ReportChangeInfo : Message<Ka2ReportChangeInfo> {
  WIRE(1, int32_t, SelectId);
};

struct Ka2ReportInfoList : Message<Ka2ReportInfoList> {
  struct Ka2ReportInfo : Message<Ka2ReportInfo> {
    WIRE(1, int32_t, Id);
    WIRE(2, bool, Dead);
    WIRE(3, int32_t, Page);
  };
  WIRE(1, std::vector<Ka2ReportInfo>, ReportList);
};

}  // namespace Kas::GameKa2
