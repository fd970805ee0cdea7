#pragma once

#include "core/SharedRecords.h"
#include "engine/graphics/QuadBatch.h"

namespace Kas {

/// Where the corners of a sprite lie on the canvas, and which part of its texture they show. On the canvas one unit is
/// one of the core's pixels, and y goes up from the lower edge of its screen.
class SpriteShape {
 public:
  struct Setting {
    float Width, Height;  // of the texture
    bool IsDouble;        // the texture has twice the pixels that the core knows of
    bool IsKa1;
    Rectangle Seen;  // all that is visible of the canvas
  };

  SpriteShape(const SpriteMem& sprite, const Setting& setting);
  QuadBatch::Corner Corners[4];

 private:
  void LimitDoubleSize();
  void FillScreen();
  void ShowWholeTexture();
  void StraightenRight();
  void Unfold();
  void ReadSentinels();
  void Normalize();
  void TurnPicture();
  void Flip();

  const SpriteMem& sprite_;
  const Setting setting_;
  float width_, height_;  // of the texture, as the core knows it
  SpriteMem::Vertex pos_[4];
};

}  // namespace Kas
