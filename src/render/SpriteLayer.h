#pragma once

#include "engine/graphics/QuadBatch.h"
#include "engine/graphics/Renderer.h"

namespace Kas {

/// A quad of the core's 2D picture: a part of a texture, or a letter.
struct SpriteQuad {
  int Order = 0;   // higher ones cover lower ones
  int Number = 0;  // of its record
  QuadBatch::Corner Corners[4];
  Kas::Texture Texture;
  Kas::Blend Blend = Kas::Blend::Normal;
  Kas::Tint Tint = Kas::Tint::Multiply;
  bool IsClipped = false;
  Rectangle Clip;
  const Kas::Glyph* Glyph = nullptr;  // then the texture doesn't count
  uint32_t Outline = 0;
  float OutlineWidth = 0, FaceWeight = 0;
};

/// One layer of the core's 2D picture, gathered when it changes.
class SpriteLayer : public Renderer {
 public:
  // Among quads of the same order, texts lie behind sprites, and earlier ones behind later ones.
  std::vector<SpriteQuad> Texts, Sprites;
  void Changed() { hasChanged_ = true; }

  /// Puts the quads into the batch; Draw calls it when it is due.
  void Gather();
  const QuadBatch& GetBatch() const { return batch_; }

  void Draw(const Camera& camera) override;

 private:
  void Sort();
  QuadBatch batch_;
  std::vector<const SpriteQuad*> sorted_, scratch_;
  bool hasChanged_ = true;
  int glyphVersion_ = 0;
};

}  // namespace Kas
