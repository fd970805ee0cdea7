#pragma once

#include "engine/graphics/Camera.h"
#include "protocol/game/Camera.h"

namespace Kas {

/// Grades the 3D picture with a gradient between four colours that the core sets.
class PostEffectCamera3D : public Component, public PictureStep {
 public:
  FIELD(bool, HasCapture, false);  // keeps a small copy of each picture with 3D in it, as it was before

  bool EffectEnable = false;
  float EffectMode = 0;  // how much of the gradient is added
  float CorrectionR = 1, CorrectionG = 1, CorrectionB = 1;

  void Set(const Game::OverlayInfo& overlay);
  const std::shared_ptr<RenderTarget>& GetCaptureTexture() const { return captureTexture_; }

  void PictureDrawn(Camera& camera) override;

 private:
  Texture colorTex_;
  std::shared_ptr<RenderTarget> captureTexture_;
};

}  // namespace Kas
