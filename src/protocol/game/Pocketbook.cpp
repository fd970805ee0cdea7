#include "protocol/game/Pocketbook.h"

#include "protocol/Table.h"

namespace Kas::Game {

REGISTER_MESSAGE(PbState);
REGISTER_MESSAGE(PbRequest);
REGISTER_MESSAGE(Ka1PbCommon);
REGISTER_MESSAGE(PbData);
REGISTER_MESSAGE(Ka1PbKotodama);
REGISTER_MESSAGE(Ka1PbPresent);
REGISTER_MESSAGE(Ka1PbReport);
REGISTER_MESSAGE(Ka1PbMap);
REGISTER_MESSAGE(Ka1PbSystem);
REGISTER_MESSAGE(Ka1PbTop);
REGISTER_MESSAGE(RegurationRequest);

}  // namespace Kas::Game
