#pragma once

#include "engine/graphics/Geometry.h"

namespace Kas {

/// The coordinates of the whole UI: units from the screen's centre, y up. Screens are laid out for 1908 x 1080 units,
/// which always fit; wider and taller screens show more.
struct UiSpace {
  static constexpr float Width = 1908, Height = 1080;

  static float GetScale();  // screen pixels per unit
  static Vector2 GetScreenSize();
  static Rectangle GetScreen();
  static Vector2 FromScreen(Vector2 pixels);  // pixels are counted from the bottom left corner, as in pointer events
  static Vector2 ToScreen(Vector2 position);
};

}  // namespace Kas
