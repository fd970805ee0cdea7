#pragma once

#include "engine/graphics/DrawQueue.h"
#include "engine/graphics/Transform.h"

namespace Kas {

/// Groups of renderers. Each camera draws some of them.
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

/// Something that cameras draw while it is enabled.
class Renderer : public Component {
 public:
  FIELD(Kas::Layer, Layer, Kas::Layer::Default);
  /// Higher ones are drawn later, but everything opaque comes before what is transparent. Among equal ones, queue and
  /// distance decide.
  FIELD(int, SortingOrder, 0);
  int SubOrder = 0;  // decides at the same distance

  void Enabled() override;
  void Disabled() override;

  virtual void Draw(const Camera& camera) = 0;

  // A renderer with several materials is drawn in parts, which are sorted separately.
  virtual bool IsSeenBy(const Camera&) { return true; }
  virtual size_t GetPartCount() const { return 1; }
  virtual DrawQueue GetQueue(size_t) const { return DrawQueue::SeeThrough; }
  virtual void DrawPart(const Camera& camera, size_t) { Draw(camera); }

  static const std::vector<Renderer*>& GetAll() { return all; }  // in the order in which they were enabled

 private:
  static inline std::vector<Renderer*> all;
};

}  // namespace Kas
