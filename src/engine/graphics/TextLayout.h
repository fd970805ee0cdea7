#pragma once

#include <optional>

#include "engine/graphics/Font.h"

namespace Kas {

enum class TextAlign { Left, Center, Right };

/// The font, size and lines in which a text is set.
struct TextStyle {
  Asset<Kas::Font> Font;
  float Size = 38;
  float LineHeight = 0;  // 0: 1.4 times Size
  float Width = 0;       // where lines break; 0: only where the text says so
  TextAlign Align = TextAlign::Left;
  float Spacing = 0;    // between characters
  bool HasTags = true;  // <color=#B5402B>…</color>

  bool operator==(const TextStyle&) const = default;
};

/// The position of each character of a text, in lines that are broken by the rules of Japanese, Chinese and English.
/// The origin is the top left corner of the first line, with y up. Without a width, lines are aligned around x = 0.
class TextLayout {
 public:
  struct Character {
    const Kas::Glyph* Glyph;
    Vector2 Pen;     // on the baseline
    uint32_t Color;  // from a colour tag, if HasColor
    char32_t Code;
    bool HasColor;
    uint32_t TextPosition;  // position of its first byte in the text
  };
  struct Line {
    uint32_t First, End;  // indexes of characters; End is one past the last
    float Width;
  };

  TextLayout() = default;
  TextLayout(std::string_view text, const TextStyle& style);

  const std::vector<Character>& GetCharacters() const { return characters_; }
  const std::vector<Line>& GetLines() const { return lines_; }
  float GetFontSize() const { return size_; }
  float GetWidth() const { return width_; }    // of the longest line
  float GetHeight() const { return height_; }  // of all lines

 private:
  void Read(std::string_view text, const TextStyle& style);
  void Break(const TextStyle& style);
  uint32_t FindWordStart(uint32_t first, uint32_t end, const TextStyle& style) const;
  void FillLastLine(const TextStyle& style);
  void Place(const TextStyle& style);

  std::vector<Character> characters_;
  std::vector<Line> lines_;
  float size_ = 0, width_ = 0, height_ = 0;
};

}  // namespace Kas
