#include "render/PostEffectCamera3D.h"

#include "engine/graphics/PictureEffect.h"
#include "protocol/game/SpriteList.h"

namespace Kas {

REGISTER(PostEffectCamera3D);

namespace {

/// Between the four colours; corner 3 lies at the lower left, 1 at the lower right, 2 above 3.
Texture MakeGradient(const std::vector<int32_t>& colors) {
  constexpr int size = 64, last = size - 1;
  Pixels pixels(size, size);
  for (int row = 0; row < size; ++row)
    for (int column = 0; column < size; ++column) {
      double e = double(row) / last, f = double(column) / last;
      auto* pixel = pixels.At(column, row);
      for (int channel = 0; channel < 3; ++channel) {
        auto corner = [&](int number) { return double(colors[size_t(number * 4 + channel)]); };
        double a = corner(3), b = corner(1), c = corner(2), d = corner(0);
        pixel[channel] = uint8_t(std::clamp(e * f * (a + d - b - c) - f * (a - b) - e * (a - c) + a, 0., 255.));
      }
      pixel[3] = 255;
    }
  return {"overlay", std::move(pixels)};
}

}  // namespace

void PostEffectCamera3D::Set(const Game::OverlayInfo& overlay) {
  using enum Game::CoreBlendMode;
  auto mode = Game::CoreBlendMode(overlay.AlphaMode);
  EffectMode = 0;
  EffectEnable = overlay.Disp && (mode == BlendAdd || mode == BlendMinus || mode == BlendOverlayNight) &&
                 overlay.ColorList.size() >= 15;  // the last one's opacity isn't read
  if (!EffectEnable) return;
  colorTex_ = MakeGradient(overlay.ColorList);
  CorrectionR = CorrectionG = CorrectionB = mode == BlendMinus ? -1.f : 1.f;
  EffectMode = mode == BlendOverlayNight ? 0.1f : 1;
}

void PostEffectCamera3D::PictureDrawn(Camera& camera) {
  if (HasCapture && camera.HasDrawn()) {
    constexpr int width = 240, height = 136;  // a quarter of the core's screen
    if (!captureTexture_) captureTexture_ = std::make_shared<RenderTarget>("3D picture", width, height);
    captureTexture_->CopyFromScreen();
    camera.UseTarget();
  }
  if (EffectEnable)
    PictureEffect::Add(colorTex_, {EffectMode * CorrectionR, EffectMode * CorrectionG, EffectMode * CorrectionB, 1});
}

}  // namespace Kas
