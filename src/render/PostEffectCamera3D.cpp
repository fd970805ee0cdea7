#include "render/PostEffectCamera3D.h"

#include "engine/graphics/PictureEffect.h"
#include "protocol/game/SpriteList.h"

namespace Kas {

REGISTER(PostEffectCamera3D);

namespace {

/// Returns a gradient between four colours: 2 at the top left, 0 at the top right, 3 at the bottom left, 1 at the
/// bottom right.
Texture MakeGradient(const std::vector<int32_t>& colors) {
  constexpr int size = 64, last = size - 1;
  Pixels pixels(size, size);
  for (int row = 0; row < size; ++row)
    for (int column = 0; column < size; ++column) {
      double up = double(row) / last, right = double(column) / last;
      auto* pixel = pixels.At(column, row);
      for (int channel = 0; channel < 3; ++channel) {
        auto corner = [&](int number) { return double(colors[size_t(number * 4 + channel)]); };
        double upperLeft = corner(2), upperRight = corner(0), lowerLeft = corner(3), lowerRight = corner(1);
        double value = up * right * (lowerLeft + upperRight - lowerRight - upperLeft) -
                       right * (lowerLeft - lowerRight) - up * (lowerLeft - upperLeft) + lowerLeft;
        pixel[channel] = uint8_t(std::clamp(value, 0., 255.));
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
                 overlay.ColorList.size() >= 15;  // the last colour's opacity isn't read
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
