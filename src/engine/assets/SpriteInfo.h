#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Kas {

/// A sprite as the build describes it: a part of a picture. Beside each picture "pictures/blue/controls.png" lies
/// "controls.sprites" with a line for every sprite in it.
struct SpriteInfo {
  std::string Name;     // within its picture: "Button"; a picture that is one sprite has its own name
  std::string Picture;  // path of the file: "pictures/blue/controls.png"
  float X = 0, Y = 0, Width = 0, Height = 0;       // pixels, from the bottom left
  float Left = 0, Bottom = 0, Right = 0, Top = 0;  // the border, which isn't stretched: pixels from each side
  float PivotX = 0.5f, PivotY = 0.5f;              // 0 to 1, from the bottom left
  float PixelsPerUnit = 1;

  /// "blue/logo" for a whole picture, "blue/controls/Button" for a part of one. Throws when there is none.
  static SpriteInfo Find(std::string_view name);
  /// All sprites of "blue/controls", in the order of their drawing.
  static std::vector<SpriteInfo> FindAll(std::string_view picture);

  static std::vector<SpriteInfo> Parse(std::string_view text);
  std::string ToLine() const;
};

}  // namespace Kas
