#pragma once

#include <map>
#include <string>

#include "engine/assets/FileMap.h"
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
  explicit BakedGlyphs(FileMap file) : file_(std::move(file)) {}

  /// Empty when the character isn't here, or the file is damaged.
  Pixels Find(char32_t code) const;
  static std::string Write(const std::map<char32_t, Pixels>& fields);

 private:
  struct Entry {
    uint32_t Code, Offset;
    uint16_t Width, Height;
  };
  Entry GetEntry(size_t index) const;
  FileMap file_;
};

}  // namespace Kas
