#pragma once

#include <cstddef>
#include <cstdint>

#include "protocol/game/SpriteList.h"

namespace Kas {

/// A sprite as the core writes it into shared memory, so its binary layout is fixed. Flags are bytes, true unless 0.
struct SpriteMem {
  struct Vertex {
    float X, Y;  // in the core's screen space
    float U, V;  // in texels
  };
  Vertex Pos[4];     // top left, bottom left, top right, bottom right
  int32_t Color[4];  // red in the lowest byte, opacity in the highest
  Game::CoreBlendMode AlphaMode;
  Game::SpriteList::SpriteType SpriteType;
  float Rotation;
  int32_t No;
  int32_t TexFileNo;  // -2: the current picture of the playing movie
  int32_t Alpha;      // 0 to 255; only for characters and IsBreakPoly
  int32_t OpacityMode;
  int32_t Pri;
  uint8_t Disp_, FilterX_, FilterY_, Triangle_;  // Disp isn't read: all sprites of a list are shown

  int32_t Code;  // a character, if not 0
  int32_t FontType;
  Game::SpriteList::FontTypeWaku FontWaku;
  int32_t FontOutlineThickness;
  int32_t FontOutlineColor[4];  // red, green, blue, alpha
  int32_t PalType;
  float SccisorPos[4];  // left, top, right, bottom
  float Scale;
  float FontCx, FontCy, FontW, FontH;
  float FontRotation;

  uint8_t IsFlag_, IsFlashSprite_, IsRight_, IsCenter_, IsBreakPoly_, IsPoly_, IsScreenShot_, IsFullscreen_;
  uint8_t IsRightPatch_, IsSccisorMode_, IsAutosize_;
  uint8_t BmpNo;

  bool Disp() const { return Disp_; }
  bool FilterX() const { return FilterX_; }
  bool FilterY() const { return FilterY_; }
  bool Triangle() const { return Triangle_; }
  bool IsFlag() const { return IsFlag_; }
  bool IsFlashSprite() const { return IsFlashSprite_; }
  bool IsRight() const { return IsRight_; }
  bool IsCenter() const { return IsCenter_; }
  bool IsBreakPoly() const { return IsBreakPoly_; }
  bool IsPoly() const { return IsPoly_; }
  bool IsScreenShot() const { return IsScreenShot_; }
  bool IsFullscreen() const { return IsFullscreen_; }
  bool IsRightPatch() const { return IsRightPatch_; }
  bool IsSccisorMode() const { return IsSccisorMode_; }
  bool IsAutosize() const { return IsAutosize_; }
};

/// The properties that all glyphs of a text box share. The core writes them in the same way.
struct FontControlInfoMem {
  int32_t No;
  int32_t FadeSpeed;
  int32_t Alpha;     // 0 to 255
  int32_t DispFlag;  // 1 when shown
  int32_t HitFlag;
  int32_t SpritePriMode;
  int32_t SccisorFlg;
  float OffsetPos[2];
  int32_t SpritePri;
  float Pos[3], Rot[3];
  float SccisorB[2], SccisorE[2];
  uint8_t SpriteFlag_, InterfaceFlag;
  uint8_t dummy[2];

  bool SpriteFlag() const { return SpriteFlag_; }
};

static_assert(sizeof(SpriteMem) == 204 && alignof(SpriteMem) == 4);
static_assert(offsetof(SpriteMem, Color) == 64 && offsetof(SpriteMem, TexFileNo) == 96 &&
              offsetof(SpriteMem, Disp_) == 112);
static_assert(offsetof(SpriteMem, Code) == 116 && offsetof(SpriteMem, FontOutlineColor) == 132 &&
              offsetof(SpriteMem, SccisorPos) == 152);
static_assert(offsetof(SpriteMem, FontRotation) == 188 && offsetof(SpriteMem, IsBreakPoly_) == 196 &&
              offsetof(SpriteMem, BmpNo) == 203);
static_assert(sizeof(FontControlInfoMem) == 84 && alignof(FontControlInfoMem) == 4);
static_assert(offsetof(FontControlInfoMem, OffsetPos) == 28 && offsetof(FontControlInfoMem, SpritePri) == 36);
static_assert(offsetof(FontControlInfoMem, SccisorB) == 64 && offsetof(FontControlInfoMem, SpriteFlag_) == 80);

/// The blocks that the core writes while it works on a frame. Read them only in functions that the game manager calls:
/// the core is waiting then. The sprites of list N begin at index 1024 * N. Only the text boxes 0 to 255 are used.
inline SpriteMem SpriteMemBlock[4096];
inline FontControlInfoMem FontControlInfoMemBlock[512];

}  // namespace Kas
