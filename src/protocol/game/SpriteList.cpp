#include "protocol/game/SpriteList.h"

#include "protocol/Table.h"

namespace Kas::Game {

REGISTER_MESSAGE(SpriteList);
REGISTER_MESSAGE(SpriteList::SpriteInfo);

}  // namespace Kas::Game
