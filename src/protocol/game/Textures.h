#pragma once

#include "protocol/Message.h"

namespace Kas::Game {

/// Makes a texture of the image at one of the core's addresses.
struct GimAddrLoad : Message<GimAddrLoad> {
  WIRE(1, int64_t, Address);
  WIRE(2, int32_t, TexNo);
};

struct GimAddrLoadResult : Message<GimAddrLoadResult> {
  WIRE(3, bool, Error);
  WIRE(1, int32_t, Width);
  WIRE(2, int32_t, Height);
};

struct UnloadTexture : Message<UnloadTexture> {
  WIRE(1, int32_t, TexNo);
};

struct UnloadTextureResult : Message<UnloadTextureResult> {
  WIRE(1, bool, Error);
};

struct CreateScreenCapture : Message<CreateScreenCapture> {
  WIRE(1, int32_t, TexNo);
};

struct CreateScreenCaptureResult : Message<CreateScreenCaptureResult> {
  WIRE(1, int32_t, Width);
  WIRE(2, int32_t, Height);
};

struct ScreenCapture : Message<ScreenCapture> {
  WIRE(1, int32_t, TexNo);
};

struct ClearFontCache : Message<ClearFontCache> {
  WIRE(1, int32_t, Dummy);
};

/// The styles in which text is written.
struct FontTypeInfos : Message<FontTypeInfos> {
  struct FontTypeInfo : Message<FontTypeInfo> {
    WIRE(1, int32_t, No);
    WIRE(2, int32_t, Size);
    WIRE(3, int32_t, Waku);
    WIRE(4, int32_t, WakuS);
    WIRE(5, int32_t, Zoom);
    WIRE(6, int32_t, FCol1);
    WIRE(7, int32_t, FCol2);
    WIRE(8, int32_t, BCol);
  };
  WIRE(1, std::vector<FontTypeInfo>, FontTypes);
};

struct GetLensflareDepth : Message<GetLensflareDepth> {
  WIRE(1, int32_t, X);
  WIRE(2, int32_t, Y);
};

struct GetLensflareDepthResult : Message<GetLensflareDepthResult> {
  WIRE(1, bool, IsSky);
};

}  // namespace Kas::Game
