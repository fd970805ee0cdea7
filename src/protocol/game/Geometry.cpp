#include "protocol/game/Geometry.h"

#include "protocol/Table.h"

namespace Kas::Game {

REGISTER_MESSAGE(KasVector2);
REGISTER_MESSAGE(KasVector3);
REGISTER_MESSAGE(KasMatrix4);
REGISTER_MESSAGE(KasColor);

}  // namespace Kas::Game
