#include "protocol/game/Textures.h"

#include "protocol/Table.h"

namespace Kas::Game {

REGISTER_MESSAGE(GimAddrLoad);
REGISTER_MESSAGE(GimAddrLoadResult);
REGISTER_MESSAGE(UnloadTexture);
REGISTER_MESSAGE(UnloadTextureResult);
REGISTER_MESSAGE(CreateScreenCapture);
REGISTER_MESSAGE(CreateScreenCaptureResult);
REGISTER_MESSAGE(ScreenCapture);
REGISTER_MESSAGE(ClearFontCache);
REGISTER_MESSAGE(FontTypeInfos);
REGISTER_MESSAGE(FontTypeInfos::FontTypeInfo);
REGISTER_MESSAGE(GetLensflareDepth);
REGISTER_MESSAGE(GetLensflareDepthResult);

}  // namespace Kas::Game
