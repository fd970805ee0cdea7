#include "protocol/game/Exploration.h"

#include "protocol/Table.h"

namespace Kas::Game {

REGISTER_MESSAGE(HsTitle);
REGISTER_MESSAGE(Tansaku);
REGISTER_MESSAGE(HsTansaku);
REGISTER_MESSAGE(HsBgModel);
REGISTER_MESSAGE(HsSaveDataGame);

}  // namespace Kas::Game
