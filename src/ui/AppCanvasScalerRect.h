#pragma once

#include "engine/ui/Layout.h"

namespace Kas {

/// Keeps its rectangle as large as one of the areas of the device's screen. Kept for other content; nothing here uses
/// it.
class AppCanvasScalerRect : public Arranger {
 public:
  enum class ResolutionType {
    NativeRect,          // the core's picture
    FullscreenRect,      // the area that layouts fill
    TrueFullscreenRect,  // the whole screen
    NotchRect,           // as wide as the notch
    RoundBezelNotchRect
  };
  FIELD(ResolutionType, Resolution, ResolutionType::FullscreenRect);

  METHOD(ForceResize);
  void Apply() override { ForceResize(); }
};

/// Enlarges a picture on screens that are wider than it.
class GrowsToScreen : public Arranger {
 public:
  void Apply() override;
};

}  // namespace Kas
