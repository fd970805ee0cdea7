#include "engine/graphics/Orientation.h"

#include <cstring>
#include <iterator>

namespace Kas {

/// Behind a header of TIFF lies a list of entries, of 12 bytes each.
int Orientation::Read(std::string_view exif) {
  constexpr std::string_view head("Exif\0\0", 6);
  constexpr size_t orientation = 0x112;
  if (!exif.starts_with(head)) return 1;
  exif.remove_prefix(head.size());
  auto read = [exif, isBigEndian = exif.starts_with("MM")](size_t at, size_t size) {
    size_t number = 0;
    for (size_t i = 0; i < size && at + size <= exif.size(); ++i)
      number |= size_t(uint8_t(exif[at + i])) << 8 * (isBigEndian ? size - 1 - i : i);
    return number;
  };
  size_t list = read(4, 4), count = read(list, 2);
  for (size_t i = 0, entry = list + 2; i < count; ++i, entry += 12)
    if (read(entry, 2) == orientation) return int(read(entry + 8, 2));
  return 1;
}

void Orientation::Turn(Pixels& pixels, int orientation) {
  constexpr struct {
    bool IsOnItsSide = false, IsMirrored = false, IsUpsideDown = false;  // to rows that begin at the bottom
  } turns[] = {{},           {false, true}, {false, true, true}, {false, false, true}, {true, true, true},
               {true, true}, {true},        {true, false, true}};
  if (orientation <= 1 || size_t(orientation) > std::size(turns)) return;
  auto& turn = turns[orientation - 1];
  auto lying = pixels;
  if (turn.IsOnItsSide) std::swap(pixels.Width, pixels.Height);
  if (lying.Bytes.empty()) return;  // only measured
  for (int y = 0; y < pixels.Height; ++y)
    for (int x = 0; x < pixels.Width; ++x) {
      int fromX = turn.IsOnItsSide ? y : x, fromY = turn.IsOnItsSide ? x : y;
      if (turn.IsMirrored) fromX = lying.Width - 1 - fromX;
      if (turn.IsUpsideDown) fromY = lying.Height - 1 - fromY;
      std::memcpy(pixels.At(x, y), lying.At(fromX, fromY), size_t(pixels.Channels));
    }
}

}  // namespace Kas
