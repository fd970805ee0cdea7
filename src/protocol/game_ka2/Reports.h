#pragma once

#include "protocol/Message.h"

namespace Kas::GameKa2 {

struct Ka2ReportGaugeInfo {
  MESSAGE(Ka2ReportGaugeInfo);
  WIRE(1, int32_t, Hp);
  WIRE(2, int32_t, Sp);
};

struct Ka2ReportSkillInfoList {
  MESSAGE(Ka2ReportSkillInfoList);
  struct Ka2ReportSkillInfo {
    MESSAGE(Ka2ReportSkillInfo);
    WIRE(1, int32_t, Id);
    WIRE(2, std::string, Name);
    WIRE(3, int32_t, Kakera);
    WIRE(4, bool, IsGet);
  };
  WIRE(1, std::vector<Ka2ReportSkillInfo>, SkillList);
};

struct Ka2ReportSkillDetail {
  MESSAGE(Ka2ReportSkillDetail);
  WIRE(1, int32_t, Id);
  WIRE(2, int32_t, No);
  WIRE(3, std::string, Name);
  WIRE(4, std::string, Desc);
};

struct Ka2ReportSkillExInfoList {
  MESSAGE(Ka2ReportSkillExInfoList);
  struct Ka2ReportSkillExInfo {
    MESSAGE(Ka2ReportSkillExInfo);
    WIRE(1, int32_t, Id);
    WIRE(2, std::string, Name);
    WIRE(3, int32_t, Kakera);
    WIRE(4, bool, IsGet);
  };
  WIRE(1, std::vector<Ka2ReportSkillExInfo>, SkillexList);
};

struct Ka2ReportSkillExDetail {
  MESSAGE(Ka2ReportSkillExDetail);
  WIRE(1, int32_t, Id);
  WIRE(2, int32_t, No);
  WIRE(3, std::string, Name);
  WIRE(4, std::string, Desc);
};

struct Ka2ReportViewRequest {
  MESSAGE(Ka2ReportViewRequest);
  WIRE(1, bool, Select);
  WIRE(2, bool, Enter);
  WIRE(3, int32_t, SelectId);
  WIRE(4, bool, LeftChara);
  WIRE(5, bool, RightChara);
  WIRE(6, bool, LeftPage);
  WIRE(7, bool, RightPage);
  WIRE(8, bool, Back);
};

struct Ka2ReportSkillViewRequest {
  MESSAGE(Ka2ReportSkillViewRequest);
  WIRE(1, bool, Select);
  WIRE(2, bool, Enter);
  WIRE(3, int32_t, SelectId);
  WIRE(4, bool, LeftItem);
  WIRE(5, bool, RightItem);
  WIRE(6, bool, Back);
};

struct Ka2ReportSkillExViewRequest {
  MESSAGE(Ka2ReportSkillExViewRequest);
  WIRE(1, bool, Select);
  WIRE(2, bool, Enter);
  WIRE(3, int32_t, SelectId);
  WIRE(4, bool, LeftItem);
  WIRE(5, bool, RightItem);
  WIRE(6, bool, Back);
  WIRE(7, bool, Buy);
};

struct Ka2ReportChangeInfo {
  MESSAGE(Ka2ReportChangeInfo);
  WIRE(1, int32_t, SelectId);
};

struct Ka2ReportInfoList {
  MESSAGE(Ka2ReportInfoList);
  struct Ka2ReportInfo {
    MESSAGE(Ka2ReportInfo);
    WIRE(1, int32_t, Id);
    WIRE(2, bool, Dead);
    WIRE(3, int32_t, Page);
  };
  WIRE(1, std::vector<Ka2ReportInfo>, ReportList);
};

}  // namespace Kas::GameKa2
