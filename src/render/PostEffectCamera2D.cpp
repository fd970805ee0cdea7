#include "render/PostEffectCamera2D.h"

#include "core/AppUtil.h"
#include "core/FrameHooks.h"
#include "engine/Log.h"
#include "engine/graphics/PictureEffect.h"
#include "render/CameraManager.h"
#include "render/SpriteManager.h"

namespace Kas {

REGISTER(PostEffectCamera2D);

void PostEffectCamera2D::Set(const Game::FadeInfo& fade) {
  if (fade.TexNo >= 0) return;
  EffectEnable = fade.FinalDisp && !FrameHooks::IsVideoPlaying();
  if (!EffectEnable) return;
  auto color = AppUtil::IntToColor(fade.FinalColor);
  auto tint = [&](float channel) { return 0.5f + 0.5f * color.A * (2 * channel - 1); };
  EffectColor = {tint(color.R), tint(color.G), tint(color.B), 1};
}

/// Channels below 0.5 darken the picture, down to black; those above brighten it, up to white.
void PostEffectCamera2D::Tint() const {
  if (color_ == colorNormal) return;
  auto getFactor = [](float channel) { return 1 - std::abs(2 * channel - 1); };
  auto getAddition = [](float channel) { return std::max(2 * channel - 1, 0.f); };
  PictureEffect::Tint({getFactor(color_.R), getFactor(color_.G), getFactor(color_.B), 1},
                      {getAddition(color_.R), getAddition(color_.G), getAddition(color_.B), 1});
}

void PostEffectCamera2D::PictureDrawn(Camera&) {
  Tint();
  if (!captureTexture_) {
    auto size = CameraManager::GetCaptureTextureSize();
    captureTexture_ = std::make_shared<RenderTarget>("last picture", int(size.X), int(size.Y));
  }
  captureTexture_->CopyFromScreen();
  drawnFrame_ = Time::Frame;
}

/// Without a window, most frames aren't drawn. If the last frame wasn't, it is drawn now.
const std::shared_ptr<RenderTarget>& PostEffectCamera2D::GetLastCapturedTexture() {
  if (drawnFrame_ < Time::Frame - 1) Camera::DrawAll();
  return captureTexture_;
}

void PostEffectCamera2D::ScreenCapture(int number) {
  if (LogEnabled) Log::Info("ScreenCapture:{}", number);
  auto& sprites = *SpriteManager::Instance;
  sprites.MarkCaptureFilled(number);
  auto capture = sprites.GetCapture(number);
  if (!capture) return Log::Error("Screen capture tex {} not found", number);
  auto& last = GetLastCapturedTexture();
  if (!last) return;
  capture->CopyFrom(*last);
  RenderTarget::Use(capture.get());
  Tint();
  RenderTarget::Use(nullptr);
}

}  // namespace Kas
