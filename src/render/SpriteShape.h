#pragma once

#include "core/SharedRecords.h"
#include "engine/graphics/QuadBatch.h"

namespace Kas {

/// The corners of a sprite: their positions on the canvas, and the part of its texture that they show. On the canvas
/// one unit is one of the core's pixels, and y goes up from the bottom edge of its screen.
class SpriteShape {
 public:
  struct Setting {
    float Width, Height;      // of the texture
    bool IsDoubleResolution;  // the texture is twice as wide and high as the core assumes
    bool IsKa1;
    Rectangle VisibleArea;  // of the canvas
  };

  SpriteShape(const SpriteMem& sprite, const Setting& setting);
  QuadBatch::Corner Corners[4];

 private:
  void LimitDoubleSize();
  void FillScreen();
  void ShowWholeTexture();
  void StraightenRight();
  void ExpandDegenerate();
  void ReadSentinels();
  void Normalize();
  void TurnPicture();
  void Flip();

  const SpriteMem& sprite_;
  const Setting setting_;
  float width_, height_;  // the texture's size as the core assumes it
  SpriteMem::Vertex pos_[4];
};

}  // namespace Kas
