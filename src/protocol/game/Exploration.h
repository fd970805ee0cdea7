#pragma once

#include "protocol/Message.h"

namespace Kas::Game {

struct HsTitle : Message<HsTitle> {
  WIRE(1, int32_t, ModeId);
};

/// The progress of an investigation.
struct HsTansaku : Message<HsTansaku> {
  WIRE(1, bool, Initialized);
  WIRE(2, int32_t, Mode);
  WIRE(3, int32_t, Sync);
};

/// The investigation of rooms and corridors.
struct Tansaku : Message<Tansaku> {
  WIRE(1, bool, IsCorridor);
  WIRE(2, HsTansaku, TansakuState);
};

/// The progress of setting up the background's model, behind its curtain.
struct HsBgModel : Message<HsBgModel> {
  enum class Mode { Non, Start, Disp, Start2, StartBg, StartShadow, StartFade, StartMotion };
  WIRE(1, enum Mode, Mode);
  WIRE(2, int32_t, Step);
  WIRE(3, int32_t, Cnt);
};

/// The player's progress so far.
struct HsSaveDataGame : Message<HsSaveDataGame> {
  WIRE(1, int32_t, ChapterSelectFlag);
};

}  // namespace Kas::Game
