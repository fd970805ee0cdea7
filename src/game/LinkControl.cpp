#include "core/Requests.h"
#include "protocol/Handlers.h"
#include "protocol/game/Link.h"

namespace Kas {

static const bool onFrameInfo = Handlers::On<Game::FrameInfo>([](const Game::FrameInfo&) {});
static const bool onWaitForAck =
    Handlers::On<Game::WaitForAck>([](const Game::WaitForAck&) { WriteMessage(Game::WaitForAckRequest{}); });

}  // namespace Kas
