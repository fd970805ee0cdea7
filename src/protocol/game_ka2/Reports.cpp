#include "protocol/game_ka2/Reports.h"

#include "protocol/Table.h"

namespace Kas::GameKa2 {

REGISTER_MESSAGE(Ka2ReportGaugeInfo);
REGISTER_MESSAGE(Ka2ReportSkillInfoList);
REGISTER_MESSAGE(Ka2ReportSkillInfoList::Ka2ReportSkillInfo);
REGISTER_MESSAGE(Ka2ReportSkillDetail);
REGISTER_MESSAGE(Ka2ReportSkillExInfoList);
REGISTER_MESSAGE(Ka2ReportSkillExInfoList::Ka2ReportSkillExInfo);
REGISTER_MESSAGE(Ka2ReportSkillExDetail);
REGISTER_MESSAGE(Ka2ReportViewRequest);
REGISTER_MESSAGE(Ka2ReportSkillViewRequest);
REGISTER_MESSAGE(Ka2ReportSkillExViewRequest);
REGISTER_MESSAGE(Ka2ReportChangeInfo);
REGISTER_MESSAGE(Ka2ReportInfoList);
REGISTER_MESSAGE(Ka2ReportInfoList::Ka2ReportInfo);

}  // namespace Kas::GameKa2
