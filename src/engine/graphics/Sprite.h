#pragma once

#include <vector>

#include "engine/graphics/Texture.h"

namespace Kas {

struct SpriteInfo;

/// A part of a texture, and how it is meant to be shown.
struct Sprite {
  std::string Name;
  Kas::Texture Texture;
  Kas::Rectangle Rectangle;                        // in pixels of the texture, from its bottom left corner
  float Left = 0, Bottom = 0, Right = 0, Top = 0;  // the border, in pixels: it isn't stretched
  Vector2 Pivot{0.5f, 0.5f};
  float PixelsPerUnit = 1;

  /// "blue/logo" is a whole picture, "blue/controls/Button" a part of one.
  static Sprite Load(const std::string& name);
  static Sprite Of(const SpriteInfo& info);
  static Sprite Of(const SpriteInfo& info, const Kas::Texture& picture);
  static Sprite Of(const Kas::Texture& texture);  // all of it

  Vector2 GetSize() const { return {Rectangle.Width / PixelsPerUnit, Rectangle.Height / PixelsPerUnit}; }
  /// Returns the part of the texture, in fractions of its size.
  Kas::Rectangle GetUv() const;
};

/// All sprites of one picture.
struct Atlas {
  std::vector<Sprite> Sprites;

  static Atlas Load(const std::string& name);       // "blue/controls"
  const Sprite* Find(std::string_view name) const;  // by its exact name, or none
};

}  // namespace Kas
