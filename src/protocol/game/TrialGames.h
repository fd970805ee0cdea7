#pragma once

#include "protocol/Message.h"
#include "protocol/game/Geometry.h"

namespace Kas::Game {

/// The comic that sums up a case.
struct ClimaxInfer : Message<ClimaxInfer> {
  enum class ListState { Center, Left, Right };
  WIRE(1, int32_t, Mode);
  WIRE(2, bool, PlayingFlash);
  WIRE(3, bool, StartAnswer);
  WIRE(4, bool, Holding);
  WIRE(5, enum ListState, ListState);
};

struct UpdateClimaxInferRequest : Message<UpdateClimaxInferRequest> {
  WIRE(1, float, ViewScrollSpeed);
  WIRE(2, bool, Touch);
  WIRE(3, bool, Release);
  WIRE(4, bool, Dragging);
  WIRE(5, bool, BarLeft);
  WIRE(6, bool, BarLeftBt);
  WIRE(7, bool, BarRight);
  WIRE(8, bool, BarRightBt);
  WIRE(9, bool, ShowEvidence);
  WIRE(10, KasVector2, Position);
  WIRE(11, bool, SkipInfer);
  WIRE(13, bool, NoFailure);
  WIRE(12, bool, LongTouch);
};

struct UpdateAnagramRequest : Message<UpdateAnagramRequest> {
  WIRE(1, KasVector2, Position);
  WIRE(2, bool, CharacterShoot);
  WIRE(3, bool, SpeedUp);
  WIRE(4, bool, Concentrate);
};

/// The rapid-fire debate.
struct MtbState : Message<MtbState> {
  WIRE(1, bool, EnabledFever);
};

struct UpdateMtbRequest : Message<UpdateMtbRequest> {
  WIRE(1, bool, OnePunch);
  WIRE(2, bool, Immortal);
  WIRE(3, bool, TimeOver);
  WIRE(4, bool, SkipGame);
};

}  // namespace Kas::Game
