#pragma once

#include <memory>
#include <mutex>

#include "engine/assets/Files.h"
#include "engine/graphics/BakedGlyphs.h"
#include "engine/graphics/Font.h"
#include "engine/graphics/Pixels.h"

namespace Kas {

/// One face of a font file, read in place. Any thread may use it.
class FontFile {
 public:
  static constexpr int Scale = 48;  // pixels of a field for one font size
  static constexpr int Spread = 6;  // how far from the outline distances reach, in these pixels

  FontFile(const FileRange& file, std::string_view face);
  ~FontFile();

  /// Fills in the measures; false when the font lacks the character.
  bool Measure(Glyph& glyph) const;
  /// The distance to the outline at each pixel: 0 is Spread outside, 255 Spread inside.
  Pixels MakeField(char32_t code) const;

  float Ascent = 0, Descent = 0;
  BakedGlyphs Baked;  // what need not be made

 private:
  struct Face;
  std::unique_ptr<Face> face_;
  mutable std::mutex mutex_;
};

}  // namespace Kas
