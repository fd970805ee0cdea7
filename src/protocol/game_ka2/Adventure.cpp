#include "protocol/game_ka2/Adventure.h"

#include "protocol/Table.h"

namespace Kas::GameKa2 {

REGISTER_MESSAGE(Ka2AdvBriefing);
REGISTER_MESSAGE(Ka2AdvBriefing::Skill);
REGISTER_MESSAGE(Ka2UpdateAdvBriefingRequest);
REGISTER_MESSAGE(Ka2AdvResult);
REGISTER_MESSAGE(Ka2UpdateAdvResultRequest);
REGISTER_MESSAGE(Ka2AdvVending);
REGISTER_MESSAGE(Ka2UpdateAdvVendingRequest);
REGISTER_MESSAGE(Ka2CheckWindow);
REGISTER_MESSAGE(Ka2UpdateCheckWindowRequest);
REGISTER_MESSAGE(Ka2DiffWindow);
REGISTER_MESSAGE(Ka2UpdateDiffWindowRequest);
REGISTER_MESSAGE(Ka2UpdateSelectRequest);
REGISTER_MESSAGE(Ka2Help);
REGISTER_MESSAGE(Ka2HelpInfo);
REGISTER_MESSAGE(Ka2HsBgmodel);
REGISTER_MESSAGE(Ka2Lotterbox);

}  // namespace Kas::GameKa2
