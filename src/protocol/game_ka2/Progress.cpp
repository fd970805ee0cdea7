#include "protocol/game_ka2/Progress.h"

#include "protocol/Table.h"

namespace Kas::GameKa2 {

REGISTER_MESSAGE(Ka2HsSequence);
REGISTER_MESSAGE(Ka2Progress);
REGISTER_MESSAGE(Ka2Savedata);
REGISTER_MESSAGE(Ka2ScriptData);
REGISTER_MESSAGE(Ka2PomelifData);
REGISTER_MESSAGE(Ka2GalleryData);
REGISTER_MESSAGE(Ka2AdventureData);
REGISTER_MESSAGE(Ka2NovelData);
REGISTER_MESSAGE(Ka2SystemData);
REGISTER_MESSAGE(Ka2SystemDataGame);
REGISTER_MESSAGE(Ka2SystemdataOption);

}  // namespace Kas::GameKa2
