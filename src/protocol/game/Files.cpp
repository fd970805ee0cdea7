#include "protocol/game/Files.h"

#include "protocol/Table.h"

namespace Kas::Game {

REGISTER_MESSAGE(FileLoadAsync);
REGISTER_MESSAGE(FileLoadAsyncResult);
REGISTER_MESSAGE(FileLoadCheck);
REGISTER_MESSAGE(FileLoadCheckResult);
REGISTER_MESSAGE(FileLoadEnd);
REGISTER_MESSAGE(FileLoadEndResult);
REGISTER_MESSAGE(MemPacAddrGet);
REGISTER_MESSAGE(MemPacAddrGetResult);
REGISTER_MESSAGE(FileLoadAddress);
REGISTER_MESSAGE(FileLoadAddressResult);

}  // namespace Kas::Game
