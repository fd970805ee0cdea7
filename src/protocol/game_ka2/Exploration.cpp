#include "protocol/game_ka2/Exploration.h"

#include "protocol/Table.h"

namespace Kas::GameKa2 {

REGISTER_MESSAGE(Ka2Tansaku);
REGISTER_MESSAGE(Ka2HsTansaku);
REGISTER_MESSAGE(Ka2UpdateWorldMapRequest);
REGISTER_MESSAGE(Ka2Escape);
REGISTER_MESSAGE(Ka2EscapeRequest);
REGISTER_MESSAGE(Ka2Quenfold);
REGISTER_MESSAGE(Ka2UpdateQuenfoldRequest);
REGISTER_MESSAGE(Ka2PomeliGame);
REGISTER_MESSAGE(Ka2PomeliGameRequest);
REGISTER_MESSAGE(Ka2PomeliEquipmentInfoList);
REGISTER_MESSAGE(Ka2PomeliEquipmentInfoList::Ka2PomeliEquipmentInfo);
REGISTER_MESSAGE(Ka2PomeliDebugRequest);

}  // namespace Kas::GameKa2
