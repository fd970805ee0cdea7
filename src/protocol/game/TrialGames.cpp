#include "protocol/game/TrialGames.h"

#include "protocol/Table.h"

namespace Kas::Game {

REGISTER_MESSAGE(ClimaxInfer);
REGISTER_MESSAGE(UpdateClimaxInferRequest);
REGISTER_MESSAGE(UpdateAnagramRequest);
REGISTER_MESSAGE(MtbState);
REGISTER_MESSAGE(UpdateMtbRequest);

}  // namespace Kas::Game
