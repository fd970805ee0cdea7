#pragma once

#include "engine/ui/Layout.h"

namespace Kas {

/// Keeps its rectangle as large as one of the areas of the device's screen.
class AppCanvasScalerRect : public Arranger {
 public:
  enum class ResolutionType {
    NativeRect,          // the core's picture
    FullscreenRect,      // what layouts fill
    TrueFullscreenRect,  // the whole screen
    NotchRect,           // as wide as the notch
    RoundBezelNotchRect
  };
  FIELD(ResolutionType, Resolution, ResolutionType::FullscreenRect);

  METHOD(ForceResize);
  void Apply() override { ForceResize(); }
};

/// Pictures are as wide as most screens. On a wider one, this picture grows.
class GrowsToScreen : public Arranger {
 public:
  /// On a higher one these go on above and below it, no further than is seen: they move with it when it leaves.
  FIELD(std::vector<Ref<Rect>>, Edges);

  void Apply() override;
};

/// On a screen held upright, what stands on its middle grows to the size of the same screen turned, or to the edges.
class GrowsUpright : public Arranger {
 public:
  FIELD(Ref<Rect>, Panel);   // what has to stay within the edges
  FIELD(float, Margin, 24);  // beside it, on each side

  void Apply() override;
};

/// On a phone held upright, this stands as near to the lower edge as on other screens.
class SinksUpright : public Arranger {
 public:
  FIELD(float, Rise, 0);  // a little higher than that

  void Apply() override;
};

/// On a phone held upright, this has another place and size in its parent. Such a screen is 1908 units wide and at
/// least 2862 high.
class UprightPlace : public Arranger {
 public:
  FIELD(Vector2, Position);
  FIELD(Vector2, Size);
  FIELD(bool, IsTaken, false);  // then the others hold what it has elsewhere

  void Apply() override;
};

}  // namespace Kas
