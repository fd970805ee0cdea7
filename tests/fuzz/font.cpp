#include <sys/mman.h>
#include <unistd.h>

#include <cstdlib>

#include "engine/graphics/FontFile.h"

/// Reads any bytes as a font, and makes some of its glyphs.
extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
  static const int file = memfd_create("font", 0);
  static const auto path = "/proc/self/fd/" + std::to_string(file);
  if (ftruncate(file, 0) || pwrite(file, data, size, 0) != ssize_t(size)) std::abort();
  try {
    Kas::FontFile font({path, 0, size}, "");
    for (char32_t code : U"A藍") {
      Kas::Glyph glyph{};
      glyph.Code = code;
      if (font.Measure(glyph)) font.MakeField(code);
    }
  } catch (const std::exception&) {
  }
  return 0;
}
