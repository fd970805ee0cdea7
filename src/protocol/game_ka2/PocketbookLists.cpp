#include "protocol/game_ka2/PocketbookLists.h"

#include "protocol/Table.h"

namespace Kas::GameKa2 {

REGISTER_MESSAGE(Ka2KotodamaInfoList);
REGISTER_MESSAGE(Ka2KotodamaInfoList::Ka2KotodamaInfo);
REGISTER_MESSAGE(Ka2KotodamaDetail);
REGISTER_MESSAGE(Ka2KotodamaViewRequest);
REGISTER_MESSAGE(Ka2PresentInfoList);
REGISTER_MESSAGE(Ka2PresentInfoList::Ka2PresentInfo);
REGISTER_MESSAGE(Ka2PresentDetail);
REGISTER_MESSAGE(Ka2PresentViewRequest);
REGISTER_MESSAGE(Ka2MapInfo);
REGISTER_MESSAGE(Ka2UpdateMapRequest);
REGISTER_MESSAGE(Ka2BacklogInfoList);
REGISTER_MESSAGE(Ka2BacklogInfoList::Ka2BacklogInfo);
REGISTER_MESSAGE(Ka2BacklogInfoList::Ka2Font);

}  // namespace Kas::GameKa2
