#include "standin/games/Needle.h"

#include <algorithm>
#include <cmath>

namespace Kas::Standin {

void DrawNeedle(Canvas& canvas, Pictures& pictures, Point from, Point tip, int order) {
  constexpr float radiansPerDegree = 0.017453292f, eye = 80;
  float length = std::hypot(tip.X - from.X, tip.Y - from.Y);
  canvas.SetRotation(std::atan2(tip.Y - from.Y, tip.X - from.X) / radiansPerDegree, from);
  canvas.Draw(pictures.Get("games/thread"), {from.X, from.Y - 5, std::max(length - eye, 0.f), 10}, 1, order);
  canvas.Draw(pictures.Get("games/needle"), {from.X + length - 110, from.Y - 16, 125, 31}, 1, order + 1);
  canvas.SetRotation();
}

}  // namespace Kas::Standin
