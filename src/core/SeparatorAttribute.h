#pragma once

#include <array>

#include "engine/graphics/Font.h"

namespace Kas {

enum class SeparatorColor {
  Default,
  Black = 0,
  Gray,
  White,
  Red,
  Orange,
  Yellow,
  YellowGreen,
  Green,
  Cyan,
  Blue,
  Magenta
};

/// A line above a setting, with a bold title if it has one. Only lists of settings draw it; nothing else reads it.
class SeparatorAttribute {
 public:
  struct Style {
    Color TextColor;
    bool IsBold = true;
  };
  static constexpr float DefaultLineSize = 1;
  static constexpr Color DefaultLineColor{0.5f, 0.5f, 0.5f, 1}, DefaultFontColor{0, 0, 0, 1};

  constexpr SeparatorAttribute(float lineSize, SeparatorColor lineColor) : LineSize(lineSize), lineColor_(lineColor) {}
  constexpr explicit SeparatorAttribute(SeparatorColor lineColor) : lineColor_(lineColor) {}
  constexpr SeparatorAttribute(std::string_view title, float lineSize, SeparatorColor lineColor)
      : LineSize(lineSize), Title(title), lineColor_(lineColor) {}
  constexpr SeparatorAttribute(std::string_view title, SeparatorColor titleColor, float lineSize,
                               SeparatorColor lineColor)
      : LineSize(lineSize), Title(title), lineColor_(lineColor), fontColor_(titleColor) {}

  const float LineSize = DefaultLineSize;
  const std::string_view Title;
  constexpr Color GetLineColor() const { return Find(lineColor_, DefaultLineColor); }
  constexpr Color GetFontColor() const { return Find(fontColor_, DefaultFontColor); }
  constexpr Style GetGuiStyle() const { return {GetFontColor()}; }
  Vector2 GetTextSize(float size) const { return {Asset<Font>::Get("jp-bold")->GetWidth(Title, size), size}; }

 private:
  static constexpr Color Find(SeparatorColor color, Color fallback) {
    constexpr std::array<Color, 11> palette{{{0, 0, 0},
                                             {0.5f, 0.5f, 0.5f},
                                             {1, 1, 1},
                                             {1, 0, 0},
                                             {1, 0.5f, 0},
                                             {1, 1, 0},
                                             {0.5f, 1, 0},
                                             {0, 1, 0},
                                             {0, 1, 1},
                                             {0, 0, 1},
                                             {1, 0, 1}}};
    auto index = size_t(color);
    return index < palette.size() ? palette[index] : fallback;
  }
  SeparatorColor lineColor_ = SeparatorColor::Default, fontColor_ = SeparatorColor::Default;
};

}  // namespace Kas
