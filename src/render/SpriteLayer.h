#pragma once

#include "engine/graphics/QuadBatch.h"
#include "engine/graphics/Renderer.h"

namespace Kas {

/// A quad of the core's 2D picture: a part of a texture, or a glyph.
struct SpriteQuad {
  int Order = 0;   // higher ones cover lower ones
  int Number = 0;  // the number of its record
  QuadBatch::Corner Corners[4];
  Kas::Texture Texture;
  Kas::Blend Blend = Kas::Blend::Normal;
  Kas::Tint Tint = Kas::Tint::Multiply;
  bool IsClipped = false;
  Rectangle Clip;
  const Kas::Glyph* Glyph = nullptr;  // if set, the texture is ignored
  uint32_t Outline = 0;
  float OutlineWidth = 0, FaceWeight = 0;
};

/// One layer of the core's 2D picture, rebuilt when it changes.
class SpriteLayer : public Renderer {
 public:
  // Among quads of the same order, texts lie behind sprites, and earlier ones behind later ones.
  std::vector<SpriteQuad> Texts, Sprites;
  void MarkDirty() { isDirty_ = true; }

  /// Puts the quads into the batch. Draw calls it after a change, and when missing glyphs have been made.
  void Gather();
  const QuadBatch& GetBatch() const { return batch_; }

  void Draw(const Camera& camera) override;

 private:
  void Sort();
  QuadBatch batch_;
  std::vector<const SpriteQuad*> sorted_, scratch_;
  bool isDirty_ = true;
  int glyphVersion_ = 0;
};

}  // namespace Kas
