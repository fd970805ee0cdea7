#pragma once

#include "standin/Canvas.h"

namespace Kas::Standin {

/// Title 2: draws a lit plate behind a word, 104 high, with pointed ends.
inline void DrawPlate(Canvas& canvas, Pictures& pictures, Area area, int order) {
  constexpr float end = 44;
  constexpr Rgb lamp{0xFF, 0xC6, 0x5A};
  canvas.Draw(pictures.Get("games/word-left"), {area.X, area.Y, 0, 0}, 1, order);
  canvas.Fill({area.X + end - 1, area.Y, area.Width - 2 * end + 2, area.Height}, lamp, 1, 1, order);
  canvas.Draw(pictures.Get("games/word-right"), {area.X + area.Width - end, area.Y, 0, 0}, 1, order);
}

}  // namespace Kas::Standin
