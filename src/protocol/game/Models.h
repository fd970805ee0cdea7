#pragma once

#include "protocol/Message.h"

namespace Kas::Game {

struct LoadModel : Message<LoadModel> {
  WIRE(1, int64_t, Address);
  WIRE(2, int32_t, ModelNo);
};

struct LoadModelResult : Message<LoadModelResult> {};

struct UnloadModel : Message<UnloadModel> {
  WIRE(1, int32_t, FileNo);
};

/// Places a loaded model in the scene.
struct GmoLoad : Message<GmoLoad> {
  WIRE(1, int32_t, No);
  WIRE(2, int32_t, FileNo);
  WIRE(3, bool, IsOffscreen);
};

struct GmoLoadResult : Message<GmoLoadResult> {
  WIRE(1, bool, Error);
};

/// Takes a model out of the scene.
struct GmoUnload : Message<GmoUnload> {
  WIRE(1, int32_t, No);
};

struct GmoUnloadResult : Message<GmoUnloadResult> {
  WIRE(1, bool, Error);
};

/// Asks how many frames a model's clip lasts.
struct GmoAnimeEndGet : Message<GmoAnimeEndGet> {
  WIRE(1, int32_t, ModelNo);
  WIRE(2, int32_t, SrcNo);
};

struct GmoAnimeEndGetResult : Message<GmoAnimeEndGetResult> {
  WIRE(1, int32_t, Frame);
};

struct GmoAnimeStartDelay : Message<GmoAnimeStartDelay> {
  WIRE(1, int32_t, ModelNo);
  WIRE(2, int32_t, SrcNo);
  WIRE(3, float, Speed);
  WIRE(4, bool, Loop);
  WIRE(5, float, Delay);
};

struct ReplaceModelTexture : Message<ReplaceModelTexture> {
  WIRE(1, int32_t, ModelNo);
  WIRE(2, int32_t, ModelNoSrc);
};

}  // namespace Kas::Game
