#pragma once

#include "engine/graphics/Camera.h"

namespace Kas {

/// The thing that the core's 3D world shows at a point.
struct TouchHit {
  int Type = -1, Number = -1;  // type 1 is a model, 2 a billboard; Number is the index of its hit colour; -1: nothing
  Kas::Color Color{0, 0, 0, 0};
  explicit operator bool() const { return Type >= 0; }
};

/// Finds out what lies under a point of the 3D picture. Its camera draws everything that can be touched into a small
/// hidden picture, each thing in a colour that identifies it. It does so only on demand, once a frame at most.
class TouchMaterialRender : public Component {
 public:
  FIELD(Ref<Camera>, MainCamera);  // the camera whose view the hidden picture shows

  /// Returns the colour at a point or, if there is none, the nearest one around it, with channels from 0 to 1. If
  /// nothing is near, all channels are 0. x and y are fractions of the picture's size, from the bottom left. Types
  /// other than 0 search farther up and down.
  Color GetHitColor(int type, float x, float y);
  /// Returns the hidden picture as it is now, or none without a GPU.
  const std::shared_ptr<RenderTarget>& GetRenderTexture();

 private:
  void Render();
  std::shared_ptr<RenderTarget> renderTexture_;
  Pixels pixels_;
  int64_t drawnFrame_ = -1;  // the frame in which the hidden picture was last drawn
};

}  // namespace Kas
