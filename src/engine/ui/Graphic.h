#pragma once

#include "engine/graphics/QuadBatch.h"
#include "engine/ui/Rect.h"

namespace Kas {

/// How a graphic is to be drawn now.
struct DrawPlace {
  Kas::Placement Placement;
  Kas::Rectangle Rectangle;
  float Alpha = 1;
  const Kas::Rectangle* Clip = nullptr;  // none: nothing cuts it off
};

/// Something that is seen in its rectangle, and that pointers can meet.
class Graphic : public Component {
 public:
  FIELD(Kas::Color, Color, White);
  FIELD(bool, IsTarget, true);  // off: pointers pass through it
  Kas::Color Tint;              // multiplies the colour; a control shows its looks with it
  bool HasOwnColors = false;    // of its picture; then only the opacity of both counts

  Kas::Color GetShownColor() const {
    if (HasOwnColors) return {1, 1, 1, Color.A * Tint.A};
    return {Color.R * Tint.R, Color.G * Tint.G, Color.B * Tint.B, Color.A * Tint.A};
  }

  virtual void Draw(QuadBatch& batch, const DrawPlace& place) = 0;
  /// Whether it looks different from when this was last asked.
  virtual bool TakeChange() = 0;
};

}  // namespace Kas
