#pragma once

#include "protocol/Message.h"

namespace Kas::Game {

struct KasVector2 : Message<KasVector2> {
  WIRE(1, float, X);
  WIRE(2, float, Y);
};

struct KasVector3 : Message<KasVector3> {
  WIRE(1, float, X);
  WIRE(2, float, Y);
  WIRE(3, float, Z);
};

struct KasMatrix4 : Message<KasMatrix4> {
  WIRE(1, std::vector<float>, Val);
};

struct KasColor : Message<KasColor> {
  WIRE(1, int32_t, R);
  WIRE(2, int32_t, G);
  WIRE(3, int32_t, B);
  WIRE(4, int32_t, A);
};

}  // namespace Kas::Game
