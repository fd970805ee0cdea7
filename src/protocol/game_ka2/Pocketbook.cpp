#include "protocol/game_ka2/Pocketbook.h"

#include "protocol/Table.h"

namespace Kas::GameKa2 {

REGISTER_MESSAGE(Ka2PocketBook);
REGISTER_MESSAGE(Ka2PbTop);
REGISTER_MESSAGE(Ka2PbMap);
REGISTER_MESSAGE(Ka2PbKotodama);
REGISTER_MESSAGE(Ka2PbPresent);
REGISTER_MESSAGE(Ka2PbReportSkillEx);
REGISTER_MESSAGE(Ka2PbRegulations);
REGISTER_MESSAGE(Ka2PbSystem);
REGISTER_MESSAGE(Ka2PbBacklog);
REGISTER_MESSAGE(Ka2PbOption);
REGISTER_MESSAGE(Ka2PbPet);
REGISTER_MESSAGE(Ka2PbReport);
REGISTER_MESSAGE(Ka2PbRequest);
REGISTER_MESSAGE(Ka2SystemRequest);
REGISTER_MESSAGE(Ka2OptionRequest);
REGISTER_MESSAGE(Ka2PetViewRequest);
REGISTER_MESSAGE(Ka2RegurationRequest);

}  // namespace Kas::GameKa2
