#pragma once

#include "protocol/Message.h"

namespace Kas::Game {

struct CameraInfo : Message<CameraInfo> {
  enum class CameraList { Fovy, PosX, PosY, PosZ, RotX, RotY, RotZ, Len, Pos2X, Pos2Y, Pos2Z, UpposX, UpposY, UpposZ };
  enum class Mode { CameraModeRoll, CameraModePos, CameraModePosRot };
  WIRE(1, std::string, Name);
  WIRE(2, enum Mode, Mode);
  WIRE(3, std::vector<float>, CameraList);
  WIRE(4, int32_t, Index);
};

struct CameraModeInfo : Message<CameraModeInfo> {
  enum class CameraType { CameraType2D };
  enum class CameraClearFlags { CameraClearFlagsNothing, CameraClearFlagsSolidColor };
  WIRE(1, enum CameraType, CameraType);
  WIRE(2, enum CameraClearFlags, CameraClearFlags);
  WIRE(3, std::vector<int32_t>, BackGroundColor);
};

struct FadeInfo : Message<FadeInfo> {
  enum class FadeMode { FADE_MODE_IN, FADE_MODE_OUT };
  enum class FadeType {
    FADE_TYPE_NON,
    FADE_TYPE_NORMAL,
    FADE_TYPE_NORMAL_WHITE,
    FADE_TYPE_NORMAL_RED,
    FADE_TYPE_CROSS_IN,
    FADE_TYPE_CAPTURE
  };
  WIRE(1, bool, Disp);
  WIRE(2, bool, Sync);
  WIRE(3, bool, Capture);
  WIRE(4, FadeMode, Mode);
  WIRE(5, FadeType, Type);
  WIRE(6, int32_t, TexNo);
  WIRE(7, int32_t, PacketNo);
  WIRE(8, int32_t, Color);
  WIRE(9, float, CntMax);
  WIRE(10, bool, FinalDisp);
  WIRE(11, int32_t, FinalColor);
};

/// A gradient of colours over the 3D picture.
struct OverlayInfo : Message<OverlayInfo> {
  WIRE(1, bool, Disp);
  WIRE(2, int32_t, AlphaMode);
  WIRE(3, std::vector<int32_t>, ColorList);
};

struct KaFade : Message<KaFade> {
  enum class Mode { FadeModeIn, FadeModeOut, FadeModeMax };
  WIRE(1, int32_t, Sync);
  WIRE(2, enum Mode, Mode);
};

}  // namespace Kas::Game
