#include "protocol/game_ka2/Queries.h"

#include "protocol/Table.h"

namespace Kas::GameKa2 {

REGISTER_MESSAGE(Ka2CharaModelInfo);
REGISTER_MESSAGE(Ka2PauseSpriteRelease);
REGISTER_MESSAGE(Ka2SpotGetColor);
REGISTER_MESSAGE(Ka2SpotGetColorResult);
REGISTER_MESSAGE(GetOffscreenColor);
REGISTER_MESSAGE(GetOffscreenColorResult);

}  // namespace Kas::GameKa2
