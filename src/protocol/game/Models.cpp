#include "protocol/game/Models.h"

#include "protocol/Table.h"

namespace Kas::Game {

REGISTER_MESSAGE(LoadModel);
REGISTER_MESSAGE(LoadModelResult);
REGISTER_MESSAGE(UnloadModel);
REGISTER_MESSAGE(GmoLoad);
REGISTER_MESSAGE(GmoLoadResult);
REGISTER_MESSAGE(GmoUnload);
REGISTER_MESSAGE(GmoUnloadResult);
REGISTER_MESSAGE(GmoAnimeEndGet);
REGISTER_MESSAGE(GmoAnimeEndGetResult);
REGISTER_MESSAGE(GmoAnimeStartDelay);
REGISTER_MESSAGE(ReplaceModelTexture);

}  // namespace Kas::Game
