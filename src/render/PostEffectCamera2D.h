#pragma once

#include "engine/graphics/Camera.h"
#include "protocol/game/Camera.h"

namespace Kas {

/// Tints the finished 2D picture with the core's fade, and keeps a copy of it for captures and save thumbnails.
class PostEffectCamera2D : public Component, public PostProcessor {
 public:
  SETTING(bool, LogEnabled, false);

  bool EffectEnable = false;
  Color EffectColor = colorNormal;

  void Set(const Game::FadeInfo& fade);
  void GameUpdate() { color_ = EffectEnable ? EffectColor : colorNormal; }  // called when the core's picture is drawn
  /// Copies the last picture into the texture of this number.
  void ScreenCapture(int number);

  bool IsBlack() const { return EffectEnable && EffectColor.R == 0 && EffectColor.G == 0 && EffectColor.B == 0; }
  /// Returns the last finished 2D picture, or none before the first.
  const std::shared_ptr<RenderTarget>& GetLastCapturedTexture();

  void PictureDrawn(Camera& camera) override;

 private:
  static constexpr Color colorNormal{0.5f, 0.5f, 0.5f, 1};  // leaves the picture as it is
  void Tint() const;

  Color color_ = colorNormal;
  std::shared_ptr<RenderTarget> captureTexture_;
  int64_t drawnFrame_ = 0;  // the frame of the last copy
};

}  // namespace Kas
