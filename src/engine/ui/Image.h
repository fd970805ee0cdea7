#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/ui/Graphic.h"

namespace Kas {

enum class ImageType {
  Simple,
  Sliced,  // the sprite's border keeps its size, its middle is stretched; the same as Simple if there is no border
  Tiled,   // the sprite's border keeps its size, its middle is repeated
  Filled   // only a part of the sprite is shown, as FillAmount says
};
enum class FillMethod { Horizontal, Vertical, Radial };

/// A picture; without a sprite, a plain rectangle.
class Image : public Graphic {
 public:
  FIELD(Asset<Kas::Sprite>, Sprite, None);
  FIELD(Asset<Kas::Sprite>, OverrideSprite, None);  // shown instead of Sprite as long as it is set
  FIELD(ImageType, Type, ImageType::Sliced);
  FIELD(bool, FillsMiddle, true);  // false: only the border of a sliced or tiled image is shown
  FIELD(Kas::FillMethod, FillMethod, Kas::FillMethod::Horizontal);
  FIELD(float, FillAmount, 1);
  FIELD(bool, FillsFromEnd, false);  // begins at the right or the top; if radial, fills anticlockwise
  FIELD(bool, ExtendsEdges, false);  // repeats the picture's edge pixels outside of the rectangle

  const Asset<Kas::Sprite>& GetShownSprite() const { return OverrideSprite ? OverrideSprite : Sprite; }
  void SetNativeSize();  // makes the object as large as the sprite

  void Draw(QuadBatch& batch, const DrawContext& context) override;
  bool CheckForChange() override;

 private:
  struct Look {
    Kas::Color Color;
    const Kas::Sprite* Sprite = nullptr;
    ImageType Type{};
    Kas::FillMethod FillMethod{};
    float FillAmount = 0;
    bool FillsFromEnd = false, FillsMiddle = false, ExtendsEdges = false;
    bool operator==(const Look&) const = default;
  };
  Look shown_;
  std::weak_ptr<const Kas::Sprite> shownSprite_;  // expires with the sprite, while its address may belong to a new one
};

/// A graphic that shows a texture directly, such as a movie's frame or a picture of the screen.
class RawImage : public Graphic {
 public:
  Kas::Texture Texture;       // nothing is seen without one
  Rectangle Uv{0, 0, 1, 1};   // the part of the texture that is shown
  bool ExtendsEdges = false;  // repeats the edge pixels outside of the rectangle

  void Draw(QuadBatch& batch, const DrawContext& context) override;
  bool CheckForChange() override;

 private:
  struct Look {
    Kas::Texture Texture;
    Kas::Color Color;
    Rectangle Uv;
    bool ExtendsEdges = false;
    bool operator==(const Look&) const = default;
  };
  Look shown_;
};

/// An invisible graphic that pointers can hit.
class InvisibleTarget : public Graphic {
 public:
  void Draw(QuadBatch&, const DrawContext&) override {}
  bool CheckForChange() override { return false; }
};

}  // namespace Kas
