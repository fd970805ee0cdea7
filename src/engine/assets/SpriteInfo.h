#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Kas {

/// The description of a sprite, which is a part of a picture. The build writes it: next to "pictures/blue/controls.png"
/// there is "controls.sprites", with a line for every sprite in the picture.
struct SpriteInfo {
  std::string Name;                                // "Button"; if the whole picture is one sprite, the picture's name
  std::string Picture;                             // path of the file: "pictures/blue/controls.png"
  float X = 0, Y = 0, Width = 0, Height = 0;       // pixels, from the bottom left
  float Left = 0, Bottom = 0, Right = 0, Top = 0;  // the border that isn't stretched: pixels from each side
  float PivotX = 0.5f, PivotY = 0.5f;              // 0 to 1, from the bottom left
  float PixelsPerUnit = 1;

  /// Finds a sprite: "blue/logo" is a whole picture, "blue/controls/Button" a part of one. Throws if it doesn't exist.
  static SpriteInfo Find(std::string_view name);
  /// Returns all sprites of a picture like "blue/controls", in the order of its ".sprites" file.
  static std::vector<SpriteInfo> FindAll(std::string_view picture);

  static std::vector<SpriteInfo> Parse(std::string_view text);
  std::string ToLine() const;
};

}  // namespace Kas
