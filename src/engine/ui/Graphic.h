#pragma once

#include "engine/graphics/QuadBatch.h"
#include "engine/ui/Rect.h"

namespace Kas {

/// The placement, opacity and clipping of a graphic in this frame.
struct DrawContext {
  Kas::Placement Placement;
  Kas::Rectangle Rectangle;
  float Alpha = 1;
  const Kas::Rectangle* Clip = nullptr;  // nothing is drawn outside of this; null: no clipping
};

/// A component that draws into its object's rectangle, and that pointers can hit.
class Graphic : public Component {
 public:
  FIELD(Kas::Color, Color, White);
  FIELD(bool, IsTarget, true);  // false: pointers pass through it
  Kas::Color Tint;              // multiplies Color; controls use it to show their state
  bool HasOwnColors = false;    // the picture keeps its colours: only the opacity of Color and Tint counts

  Kas::Color GetShownColor() const {
    if (HasOwnColors) return {1, 1, 1, Color.A * Tint.A};
    return {Color.R * Tint.R, Color.G * Tint.G, Color.B * Tint.B, Color.A * Tint.A};
  }

  virtual void Draw(QuadBatch& batch, const DrawContext& context) = 0;
  /// Returns whether the graphic looks different from when this was last called.
  virtual bool CheckForChange() = 0;
};

}  // namespace Kas
