#include "protocol/game/UpdateFrame.h"

#include "protocol/Table.h"

namespace Kas::Game {

REGISTER_MESSAGE(UpdateFrame);
REGISTER_MESSAGE(UpdateResult);
REGISTER_MESSAGE(UpdateGallery);
REGISTER_MESSAGE(UpdateSequence);

}  // namespace Kas::Game
