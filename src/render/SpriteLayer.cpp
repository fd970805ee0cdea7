#include "render/SpriteLayer.h"

#include <algorithm>

#include "engine/graphics/Camera.h"
#include "engine/graphics/GlyphMaker.h"

namespace Kas {

REGISTER(SpriteLayer);

/// Orders take 16 bits: two rounds of counting sort put thousands of quads in order in some microseconds.
void SpriteLayer::Sort() {
  sorted_.clear();
  for (auto* list : {&Texts, &Sprites})
    for (auto& quad : *list) sorted_.push_back(&quad);
  auto isBefore = [](const SpriteQuad* a, const SpriteQuad* b) { return a->Order < b->Order; };
  if (std::is_sorted(sorted_.begin(), sorted_.end(), isBefore)) return;
  scratch_.resize(sorted_.size());
  for (int shift : {0, 8}) {
    auto getDigit = [shift](const SpriteQuad* quad) { return (quad->Order + 32768) >> shift & 255; };
    int starts[257] = {};
    for (auto* quad : sorted_) ++starts[getDigit(quad) + 1];
    for (int i = 0; i < 256; ++i) starts[i + 1] += starts[i];
    for (auto* quad : sorted_) scratch_[size_t(starts[getDigit(quad)]++)] = quad;
    std::swap(sorted_, scratch_);
  }
}

void SpriteLayer::Gather() {
  isDirty_ = false;
  glyphVersion_ = GlyphMaker::GetVersion();
  Sort();
  batch_.Clear();
  for (auto* quad : sorted_) {
    auto* clip = quad->IsClipped ? &quad->Clip : nullptr;
    if (quad->Glyph) {
      TextLook look;
      look.Outline = UnpackColor(quad->Outline);
      look.OutlineWidth = quad->OutlineWidth;
      look.FaceWeight = quad->FaceWeight;
      batch_.Add(*quad->Glyph, quad->Corners, look);
    } else {
      batch_.Add(quad->Texture, quad->Corners, clip, quad->Blend, quad->Tint);
    }
  }
}

void SpriteLayer::Draw(const Camera& camera) {
  if (isDirty_ || (batch_.LacksGlyphs() && glyphVersion_ != GlyphMaker::GetVersion())) Gather();
  batch_.Draw(camera.GetVisibleArea());
}

}  // namespace Kas
