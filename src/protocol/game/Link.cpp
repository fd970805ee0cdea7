#include "protocol/game/Link.h"

#include "protocol/Table.h"

namespace Kas::Game {

REGISTER_MESSAGE(LoadConfig);
REGISTER_MESSAGE(LoadConfigResponse);
REGISTER_MESSAGE(LoadConfigResponse::FileMapping);
REGISTER_MESSAGE(LoadConfigResponse::FontGlyphInfo);
REGISTER_MESSAGE(LoadConfigResponse::GlyphInfo);
REGISTER_MESSAGE(FreeMessage);
REGISTER_MESSAGE(WaitForAck);
REGISTER_MESSAGE(WaitForAckRequest);
REGISTER_MESSAGE(DeviceInfo);
REGISTER_MESSAGE(BrowserGoto);
REGISTER_MESSAGE(Wait);
REGISTER_MESSAGE(WaitFinishRequest);
REGISTER_MESSAGE(SendCommand);
REGISTER_MESSAGE(Command);
REGISTER_MESSAGE(FrameInfo);
REGISTER_MESSAGE(RuntimeError);
REGISTER_MESSAGE(TerminateRequest);

}  // namespace Kas::Game
