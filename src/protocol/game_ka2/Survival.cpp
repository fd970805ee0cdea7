#include "protocol/game_ka2/Survival.h"

#include "protocol/Table.h"

namespace Kas::GameKa2 {

REGISTER_MESSAGE(Ka2Survival);
REGISTER_MESSAGE(Ka2Survival::Character);
REGISTER_MESSAGE(Ka2Survival::Item);
REGISTER_MESSAGE(Ka2Survival::CollectItem);
REGISTER_MESSAGE(Ka2SurvivalTitle);
REGISTER_MESSAGE(Ka2SurvivalActionSelect);
REGISTER_MESSAGE(Ka2SurvivalActionSetting);
REGISTER_MESSAGE(Ka2SurvivalItemCreate);
REGISTER_MESSAGE(Ka2SurvivalItemList);
REGISTER_MESSAGE(Ka2SurvivalCollect);
REGISTER_MESSAGE(Ka2UpdateSurvivalTitleRequest);
REGISTER_MESSAGE(Ka2UpdateSurvivalSpotSelectRequest);
REGISTER_MESSAGE(Ka2UpdateSurvivalActionSelectRequest);
REGISTER_MESSAGE(Ka2UpdateSurvivalActionSettingRequest);
REGISTER_MESSAGE(Ka2UpdateSurvivalItemCreateRequest);
REGISTER_MESSAGE(Ka2UpdateSurvivalItemListRequest);
REGISTER_MESSAGE(Ka2SurvivalDebugRequest);

}  // namespace Kas::GameKa2
