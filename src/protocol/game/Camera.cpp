#include "protocol/game/Camera.h"

#include "protocol/Table.h"

namespace Kas::Game {

REGISTER_MESSAGE(CameraInfo);
REGISTER_MESSAGE(CameraModeInfo);
REGISTER_MESSAGE(FadeInfo);
REGISTER_MESSAGE(OverlayInfo);
REGISTER_MESSAGE(KaFade);

}  // namespace Kas::Game
