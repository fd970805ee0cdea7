#include "protocol/game/Script.h"

#include "protocol/Table.h"

namespace Kas::Game {

REGISTER_MESSAGE(HsScriptCtr);
REGISTER_MESSAGE(Choice);
REGISTER_MESSAGE(Choice::Value);
REGISTER_MESSAGE(HsScriptData);
REGISTER_MESSAGE(ReactionTalkValues);
REGISTER_MESSAGE(Ka2HsScriptData);
REGISTER_MESSAGE(ScriptInfo);
REGISTER_MESSAGE(ScriptInfo::SelectText);

}  // namespace Kas::Game
