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
  bool IsMultiplied = false;   // colours by their alpha, as the GPU wants them
  bool IsCutOff = false;       // a JPEG whose end is missing: grey takes its place
  std::shared_ptr<void> Room;  // in memory, given back when nobody needs these bytes any more
  static constexpr size_t MostPixels = 8192 * 8192;

  Pixels() = default;
  Pixels(int width, int height, int channels = 4);

  /// PNG or JPEG; throws when it is neither, damaged, or has more pixels than it may.
  static Pixels Decode(std::string_view file, size_t mostPixels = MostPixels);
  /// Such a file's width and height, without any bytes.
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
