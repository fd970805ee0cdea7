#pragma once

#include "engine/graphics/Queue.h"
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
  FIELD(int, SortingOrder, 0);  // higher ones are drawn later; only then the queue and the distance count
  int SubOrder = 0;             // at the same distance

  void Enabled() override;
  void Disabled() override;

  virtual void Draw(const Camera& camera) = 0;

  // What has several materials is drawn part by part, each at its turn.
  virtual bool IsSeenBy(const Camera&) { return true; }
  virtual size_t GetPartCount() const { return 1; }
  virtual Queue GetQueue(size_t) const { return Queue::SeeThrough; }
  virtual void DrawPart(const Camera& camera, size_t) { Draw(camera); }

  static const std::vector<Renderer*>& GetAll() { return all; }  // in the order in which they were switched on

 private:
  static inline std::vector<Renderer*> all;
};

}  // namespace Kas
