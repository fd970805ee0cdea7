#pragma once

#include "engine/graphics/Camera.h"
#include "protocol/game/Camera.h"

namespace Kas {

/// Adds a gradient between four colours to the 3D picture, or subtracts it. The core sets both.
class PostEffectCamera3D : public Component, public PostProcessor {
 public:
  FIELD(bool, HasCapture, false);  // keeps a small copy of each 3D picture as it was before grading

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
