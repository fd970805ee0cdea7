#include "protocol/game/Survival.h"

#include "protocol/Table.h"

namespace Kas::Game {

REGISTER_MESSAGE(Survival);
REGISTER_MESSAGE(Survival::Character);
REGISTER_MESSAGE(Survival::Item);
REGISTER_MESSAGE(Survival::CollectItem);
REGISTER_MESSAGE(UpdateSurvival);
REGISTER_MESSAGE(SurvivalTitle);
REGISTER_MESSAGE(SurvivalTitleRequest);
REGISTER_MESSAGE(SurVivalActionSelectRequest);
REGISTER_MESSAGE(SurvivalActionSettingRequest);
REGISTER_MESSAGE(SurvivalItemCreateRequest);
REGISTER_MESSAGE(SurvivalItemListRequest);
REGISTER_MESSAGE(SurvivalShortcutRequest);
REGISTER_MESSAGE(SurvivalSpotSelectRequest);
REGISTER_MESSAGE(Ka1SurvivalDebugRequest);

}  // namespace Kas::Game
