#pragma once

#include "engine/graphics/Camera.h"

namespace Kas {

/// What the core's 3D world shows at a point.
struct TouchHit {
  int Type = -1, Number = -1;  // 1 is a model, 2 a billboard; the number is that of its colour. -1: nothing
  Kas::Color Color{0, 0, 0, 0};
  explicit operator bool() const { return Type >= 0; }
};

/// Finds out what lies under a point of the 3D picture: its camera draws what can be touched into a small picture of
/// its own, each thing in a colour that tells which it is. That is done only when somebody asks, once a frame at most.
class TouchMaterialRender : public Component {
 public:
  FIELD(Ref<Camera>, MainCamera);  // from where it looks

  /// The colour under a point, or the nearest one around it, with channels from 0 to 1; without any, all are 0. The
  /// point is given in parts of the picture, from the bottom left. With a type other than 0 it looks farther up and
  /// down.
  Color GetHitColor(int type, float x, float y);
  /// The hidden picture as it is now; none without a GPU.
  const std::shared_ptr<RenderTarget>& GetRenderTexture();

 private:
  void Render();
  std::shared_ptr<RenderTarget> renderTexture_;
  Pixels pixels_;
  int64_t drawnIn_ = -1;  // which frame
};

}  // namespace Kas
