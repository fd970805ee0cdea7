#pragma once

#include "standin/Canvas.h"

namespace Kas::Standin {

/// Title 1: draws a needle that has flown from one place to another, with its thread behind it.
void DrawNeedle(Canvas& canvas, Pictures& pictures, Point from, Point tip, int order);

}  // namespace Kas::Standin
