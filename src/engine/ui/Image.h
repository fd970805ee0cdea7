#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/ui/Graphic.h"

namespace Kas {

enum class ImageType {
  Simple,
  Sliced,  // the sprite's border keeps its size; without one, as Simple
  Tiled,   // the border as well; what is inside it is repeated
  Filled   // only a part of it, by FillAmount
};
enum class FillMethod { Horizontal, Vertical, Radial };

/// A picture; without a sprite, a plain rectangle.
class Image : public Graphic {
 public:
  FIELD(Asset<Kas::Sprite>, Sprite, None);
  FIELD(Asset<Kas::Sprite>, OverrideSprite, None);  // shown instead, as long as it is set
  FIELD(ImageType, Type, ImageType::Sliced);
  FIELD(bool, FillsMiddle, true);  // off: of a sliced or tiled one only the border is shown
  FIELD(Kas::FillMethod, FillMethod, Kas::FillMethod::Horizontal);
  FIELD(float, FillAmount, 1);
  FIELD(bool, FillsFromEnd, false);  // from the right or the top; turns anticlockwise
  FIELD(bool, GoesOn, false);        // beyond the rectangle, where its edges are repeated

  const Asset<Kas::Sprite>& GetShownSprite() const { return OverrideSprite ? OverrideSprite : Sprite; }
  void SetNativeSize();  // the sprite's own

  void Draw(QuadBatch& batch, const DrawPlace& place) override;
  bool TakeChange() override;

 private:
  struct Look {
    Kas::Color Color;
    const Kas::Sprite* Sprite = nullptr;
    ImageType Type{};
    Kas::FillMethod FillMethod{};
    float FillAmount = 0;
    bool FillsFromEnd = false, FillsMiddle = false, GoesOn = false;
    bool operator==(const Look&) const = default;
  };
  Look shown_;
  std::weak_ptr<const Kas::Sprite> shownSprite_;  // tells it from a later one in the same place in memory
};

/// A texture as it is, such as a movie's frame or a picture of the screen.
class RawImage : public Graphic {
 public:
  Kas::Texture Texture;      // nothing is seen without one
  Rectangle Uv{0, 0, 1, 1};  // the part of it that is shown
  bool GoesOn = false;       // as an Image's

  void Draw(QuadBatch& batch, const DrawPlace& place) override;
  bool TakeChange() override;

 private:
  struct Look {
    Kas::Texture Texture;
    Kas::Color Color;
    Rectangle Uv;
    bool GoesOn = false;
    bool operator==(const Look&) const = default;
  };
  Look shown_;
};

/// Meets pointers and isn't seen.
class Catcher : public Graphic {
 public:
  void Draw(QuadBatch&, const DrawPlace&) override {}
  bool TakeChange() override { return false; }
};

}  // namespace Kas
