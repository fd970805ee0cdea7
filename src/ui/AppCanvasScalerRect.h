#pragma once

#include "engine/ui/Layout.h"

namespace Kas {

/// Keeps its rectangle as large as one of the areas of the device's screen. For other content: nothing here uses it.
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
  void Apply() override;
};

}  // namespace Kas
