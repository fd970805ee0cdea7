#pragma once

#include <map>
#include <string>

#include "engine/assets/MappedFile.h"
#include "engine/graphics/Pixels.h"

namespace Kas {

/// The distance fields of the characters that the program's own texts use, made by the build: fonts/NAME.glyphs.
///
///   count: u32 | count entries, by code: code u32, offset u32, width u16, height u16 | the fields' bytes
///
/// All integers are little-endian; offsets count from the file's start.
class BakedGlyphs {
 public:
  BakedGlyphs() = default;
  explicit BakedGlyphs(MappedFile file) : file_(std::move(file)) {}

  /// Returns a character's distance field. It is empty if the character isn't here, or if the file is damaged.
  Pixels Find(char32_t code) const;
  static std::string Write(const std::map<char32_t, Pixels>& fields);

 private:
  struct Entry {
    uint32_t Code, Offset;
    uint16_t Width, Height;
  };
  Entry GetEntry(size_t index) const;
  MappedFile file_;
};

}  // namespace Kas
