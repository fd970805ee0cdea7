#pragma once

#include "standin/Canvas.h"

namespace Kas::Standin {

/// The Ninth Blue: a needle that has flown from here to there, with its thread behind it.
void DrawNeedle(Canvas& canvas, Pictures& pictures, Place from, Place tip, int order);

}  // namespace Kas::Standin
