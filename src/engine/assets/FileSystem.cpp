#include "engine/assets/FileSystem.h"

#include "engine/Unicode.h"

namespace Kas {
namespace {

std::string DecodeWide(std::string_view bytes, int width, bool isBigEndian) {
  std::string text;
  uint32_t high = 0;
  for (size_t i = 0; i + width <= bytes.size(); i += width) {
    uint32_t unit = 0;
    for (int k = 0; k < width; k++) unit = unit << 8 | uint8_t(bytes[i + (isBigEndian ? k : width - 1 - k)]);
    bool isHigh = width == 2 && unit >= 0xD800 && unit < 0xDC00, isLow = width == 2 && unit >= 0xDC00 && unit < 0xE000;
    if (high && !isLow) AppendCharacter(text, high);
    if (!isHigh) AppendCharacter(text, high && isLow ? 0x10000 + ((high - 0xD800) << 10) + (unit - 0xDC00) : unit);
    high = isHigh ? unit : 0;
  }
  if (high) AppendCharacter(text, high);
  return text;
}

}  // namespace

std::string IFileSystem::ReadAllText(std::string_view path) const {
  using namespace std::string_view_literals;
  auto bytes = ReadAllBytes(path);
  auto has = [&](std::string_view mark) { return bytes.starts_with(mark); };
  if (has("\xEF\xBB\xBF")) return bytes.substr(3);
  if (has("\xFF\xFE\0\0"sv)) return DecodeWide(std::string_view(bytes).substr(4), 4, false);
  if (has("\0\0\xFE\xFF"sv)) return DecodeWide(std::string_view(bytes).substr(4), 4, true);
  if (has("\xFF\xFE")) return DecodeWide(std::string_view(bytes).substr(2), 2, false);
  if (has("\xFE\xFF")) return DecodeWide(std::string_view(bytes).substr(2), 2, true);
  return bytes;
}

}  // namespace Kas
