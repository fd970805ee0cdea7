#pragma once

#include "engine/graphics/Transform.h"

namespace Kas {

/// What a camera shows or leaves out, by number.
enum class Layer {
  Default,
  ColorOnly,
  OffscreenOnly,
  Sprite,
  Sprite3D,
  SpriteInterface,
  Interface,
  SpriteFront = 15,  // foreground sprites and the core's text
  SpriteBack = 16,   // background sprites
};

class Camera;

/// Something that cameras draw, while it is on.
class Renderer : public Component {
 public:
  FIELD(Kas::Layer, Layer, Kas::Layer::Default);
  FIELD(int, SortingOrder, 0);  // higher ones are drawn later; among equals the farthest comes first
  int SubOrder = 0;             // at the same distance

  void Enabled() override;
  void Disabled() override;

  virtual void Draw(const Camera& camera) = 0;

  static const std::vector<Renderer*>& GetAll() { return all; }  // in the order in which they were switched on

 private:
  static inline std::vector<Renderer*> all;
};

}  // namespace Kas
