#include "protocol/game_ka2/Novel.h"

#include "protocol/Table.h"

namespace Kas::GameKa2 {

REGISTER_MESSAGE(Ka2Novel);
REGISTER_MESSAGE(Ka2NovelTitle);
REGISTER_MESSAGE(Ka2UpdateNovelTitleRequest);
REGISTER_MESSAGE(Ka2NovelMenu);
REGISTER_MESSAGE(Ka2UpdateNovelMenuRequest);
REGISTER_MESSAGE(Ka2NovelChara);
REGISTER_MESSAGE(Ka2UpdateNovelCharaRequest);

}  // namespace Kas::GameKa2
