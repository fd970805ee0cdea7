#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Kas {

/// A picture in memory, its first row at the bottom. A pixel is red, green, blue and alpha, or one byte.
struct Pixels {
  int Width = 0, Height = 0, Channels = 4;
  std::vector<uint8_t> Bytes;
  bool IsPremultiplied = false;       // colours are premultiplied by alpha, as the GPU wants them
  bool IsTruncated = false;           // a JPEG whose end is missing: grey takes its place
  std::shared_ptr<void> Reservation;  // as long as a copy exists, the bytes count towards a memory limit
  static constexpr size_t MaxPixels = 8192 * 8192;

  Pixels() = default;
  Pixels(int width, int height, int channels = 4);

  /// Reads a PNG or JPEG. Throws if the file is neither, is damaged, or has more than `maxPixels`.
  static Pixels Decode(std::string_view file, size_t maxPixels = MaxPixels);
  /// Reads only a file's width and height, no pixels.
  static Pixels Measure(std::string_view file);
  std::string EncodePng() const;
  void Save(const std::filesystem::path& pngFile) const;

  const uint8_t* At(int x, int y) const {
    return Bytes.data() + (size_t(y) * size_t(Width) + size_t(x)) * size_t(Channels);
  }
  uint8_t* At(int x, int y) { return const_cast<uint8_t*>(std::as_const(*this).At(x, y)); }
  uint32_t GetColor(int x, int y) const;  // red in the lowest byte
  void MultiplyByAlpha();
  void DivideByAlpha();
};

}  // namespace Kas
