#pragma once

#include <array>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/graphics/Geometry.h"

namespace Kas {

class FontFile;

/// A character of a font, as a distance field. Lengths are fractions of the font size, and positions are relative to
/// the pen, which is on the baseline.
struct Glyph {
  char32_t Code = 0;
  float Advance = 0;
  Rectangle Ink;    // what the character covers
  Rectangle Field;  // with the room around it for outlines
  std::shared_ptr<const FontFile> File;

  // The field's position in TexturePages, once GlyphMaker has made it. Until then, Layer is -1.
  mutable int16_t Layer = -1;
  mutable uint8_t Channel = 0;
  mutable bool IsRequested = false;
  mutable Rectangle Uv;
};

/// The characters of one typeface. Their widths are known at once, but it may take some frames until they can be drawn.
/// A font stays in memory with its glyphs until the program ends.
class Font {
 public:
  /// Loads a font by its name, such as "jp-bold". fonts/NAME.txt says what it is made of: a font file, fallbacks, or
  /// both.
  static Font Load(const std::string& name);

  const std::string& GetName() const { return state_->Name; }
  /// Returns a character from this font or, if it doesn't have it, from its fallbacks. If none has it, returns the
  /// replacement character.
  const Glyph& GetGlyph(char32_t code) const;
  const Glyph* FindGlyph(char32_t code) const;  // searches only this font
  float GetWidth(std::string_view text, float size) const;

  float GetAscent() const;  // above the baseline, as a fraction of the font size
  float GetDescent() const;

  /// Sets the fonts that are searched, in this order, for characters that this one lacks. This affects all users of the
  /// font. Empty fallbacks are skipped.
  void SetFallbacks(std::vector<Asset<Font>> fallbacks) const;
  const std::vector<Asset<Font>>& GetFallbacks() const { return state_->Fallbacks; }

 private:
  struct State {
    std::string Name;
    std::shared_ptr<const FontFile> File;  // none if the font consists of fallbacks
    std::vector<Asset<Font>> Fallbacks;
    std::unordered_map<char32_t, std::unique_ptr<Glyph>> Glyphs;  // none where the font lacks the character
    std::array<const Glyph*, 128> Latin{};                        // a cache for GetGlyph
  };
  static std::unique_ptr<State> Read(const std::string& name);
  const FontFile& GetFile() const;
  State* state_ = nullptr;
};

}  // namespace Kas
