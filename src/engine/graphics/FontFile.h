#pragma once

#include <memory>
#include <mutex>

#include "engine/assets/Files.h"
#include "engine/graphics/BakedGlyphs.h"
#include "engine/graphics/Font.h"
#include "engine/graphics/Pixels.h"

namespace Kas {

/// One face of a font file, which is mapped into memory. Any thread may use it.
class FontFile {
 public:
  static constexpr int Scale = 48;  // pixels per em in a distance field
  static constexpr int Spread = 6;  // the largest distance from the outline, in these pixels

  FontFile(const FileRange& file, std::string_view face);
  ~FontFile();

  /// Fills in a glyph's metrics. Returns false if the font lacks the character.
  bool Measure(Glyph& glyph) const;
  /// Returns a character's distance field, which has the distance to the outline at each pixel: 0 is Spread pixels
  /// outside, 255 is Spread pixels inside.
  Pixels MakeField(char32_t code) const;

  float Ascent = 0, Descent = 0;
  BakedGlyphs Baked;  // distance fields that were made during the build

 private:
  struct Face;
  std::unique_ptr<Face> face_;
  mutable std::mutex mutex_;
};

}  // namespace Kas
