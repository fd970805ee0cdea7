#pragma once

#include "protocol/Message.h"

namespace Kas::Game {

enum class CoreBlendMode {
  BlendNon,
  BlendAlpha,
  BlendAdd,
  BlendAdd2,
  BlendAddDirect,
  BlendMinus,
  BlendAbs,
  BlendTest,
  BlendDefault,
  BlendAlpha2,
  BlendReverse,
  BlendColor,
  BlendNegaColor,
  BlendMonochromatic,
  BlendOverlayNight,
  BlendDeviate,
  BlendPalletFlick
};

/// The number of records that one of the two sprite lists uses in the shared block.
struct SpriteList : Message<SpriteList> {
  enum class SpriteType { SpriteNormal, SpriteFont, SpriteCapture };
  enum class FontTypeWaku { WAKU_NON, WAKU_B4, WAKU_B8, WAKU_ZOOM, WAKU_SHADOW, WAKU_WAKU = 9 };
  struct SpriteInfo : Message<SpriteInfo> {
    WIRE(1, std::vector<float>, Pos);
    WIRE(2, std::vector<int32_t>, Color);
    WIRE(3, CoreBlendMode, AlphaMode);
    WIRE(4, enum SpriteType, SpriteType);
    WIRE(5, float, Rotation);
    WIRE(6, int32_t, No);
    WIRE(7, int32_t, TexFileNo);
    WIRE(8, int32_t, Alpha);
    WIRE(9, int32_t, OpacityMode);
    WIRE(10, int32_t, Pri);
    WIRE(11, bool, Disp);
    WIRE(12, bool, FilterX);
    WIRE(13, bool, FilterY);
    WIRE(14, bool, Triangle);
    WIRE(15, int32_t, Code);
    WIRE(16, int32_t, FontType);
    WIRE(17, FontTypeWaku, FontWaku);
    WIRE(18, int32_t, FontOutlineThickness);
    WIRE(19, std::vector<int32_t>, FontOutlineColor);
    WIRE(20, int32_t, PalType);
    WIRE(21, bool, IsFlag);
    WIRE(22, bool, IsFlashSprite);
    WIRE(23, bool, IsRight);
    WIRE(24, bool, IsCenter);
    WIRE(25, bool, IsBreakPoly);
    WIRE(26, bool, IsPoly);
    WIRE(27, bool, IsScreenShot);
    WIRE(28, bool, IsFullscreen);
    WIRE(29, bool, IsRightPatch);
  };
  WIRE(1, int32_t, Kind);
  WIRE(2, std::vector<SpriteInfo>, Sprites);
  WIRE(3, int32_t, SpriteCount);
};

}  // namespace Kas::Game
