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

/// A character as a distance field. Lengths are in parts of the font size, from the pen's place on the base line.
struct Glyph {
  char32_t Code = 0;
  float Advance = 0;
  Rectangle Ink;    // what the character covers
  Rectangle Field;  // with the room around it for outlines
  std::shared_ptr<const FontFile> File;

  // Where the field lies among the textures, once GlyphMaker has made it; until then Layer is -1.
  mutable int16_t Layer = -1;
  mutable uint8_t Channel = 0;
  mutable bool IsWanted = false;
  mutable Rectangle Uv;
};

/// The characters of one typeface. Widths are known at once; a character's picture may take some frames. A font that
/// was read once stays, with its glyphs.
class Font {
 public:
  /// "jp", "jp-bold", "tc" and "tc-bold"; fonts/NAME.txt says what they are made of. One may have only fallbacks.
  static Font Load(const std::string& name);

  const std::string& GetName() const { return state_->Name; }
  /// From the fallback fonts when this one doesn't have it; the replacement character when none has.
  const Glyph& GetGlyph(char32_t code) const;
  const Glyph* FindGlyph(char32_t code) const;  // of this font alone
  float GetWidth(std::string_view text, float size) const;

  float GetAscent() const;  // above the base line, in parts of the size
  float GetDescent() const;

  /// Asked in order, for everybody who uses this font; empty ones are skipped.
  void SetFallbacks(std::vector<Asset<Font>> fallbacks) const;
  const std::vector<Asset<Font>>& GetFallbacks() const { return state_->Fallbacks; }

 private:
  struct State {
    std::string Name;
    std::shared_ptr<const FontFile> File;  // none for a font of fallbacks
    std::vector<Asset<Font>> Fallbacks;
    std::unordered_map<char32_t, std::unique_ptr<Glyph>> Glyphs;  // none where the font lacks the character
    std::array<const Glyph*, 128> Latin{};                        // what GetGlyph gives
  };
  static std::unique_ptr<State> Read(const std::string& name);
  const FontFile& GetFile() const;
  State* state_ = nullptr;
};

}  // namespace Kas
