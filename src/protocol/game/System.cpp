#include "protocol/game/System.h"

#include "protocol/Table.h"

namespace Kas::Game {

REGISTER_MESSAGE(SaveData);
REGISTER_MESSAGE(WriteSaveData);
REGISTER_MESSAGE(WriteAutoSaveData);
REGISTER_MESSAGE(SaveDataSelectRequest);
REGISTER_MESSAGE(OptionInfo);
REGISTER_MESSAGE(OptionRequest);
REGISTER_MESSAGE(SystemRequest);
REGISTER_MESSAGE(DebugAllSkillRequest);
REGISTER_MESSAGE(DebugPresentMaxRequest);
REGISTER_MESSAGE(DebugProfLevelMaxRequest);
REGISTER_MESSAGE(DebugSurvivalItemMaxRequest);

}  // namespace Kas::Game
