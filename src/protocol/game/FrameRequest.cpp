#include "protocol/game/FrameRequest.h"

#include "protocol/Table.h"

namespace Kas::Game {

REGISTER_MESSAGE(UpdateFrameRequest);
REGISTER_MESSAGE(InputPadData);
REGISTER_MESSAGE(CameraRequest);
REGISTER_MESSAGE(InputData);
REGISTER_MESSAGE(InputMouseData);

}  // namespace Kas::Game
