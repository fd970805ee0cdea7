#pragma once

#include "engine/ui/Rect.h"
#include "engine/ui/UiSpace.h"

namespace Kas::AppUtil {

/// Converts a point of the screen, in pixels as input has them, to a rectangle's own space.
inline Vector2 ScreenToLocalPosition(const Rect& rect, Vector2 screenPoint) {
  return rect.ToLocal(UiSpace::FromScreen(screenPoint));
}

}  // namespace Kas::AppUtil
