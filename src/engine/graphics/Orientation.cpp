#include "engine/graphics/Orientation.h"

#include <cstring>
#include <iterator>

namespace Kas {

/// Finds the orientation in EXIF data: a TIFF header, followed by a list of entries of 12 bytes each.
int Orientation::Read(std::string_view exif) {
  constexpr std::string_view header("Exif\0\0", 6);
  constexpr size_t orientation = 0x112;
  if (!exif.starts_with(header)) return 1;
  exif.remove_prefix(header.size());
  auto read = [exif, isBigEndian = exif.starts_with("MM")](size_t offset, size_t size) {
    size_t number = 0;
    for (size_t i = 0; i < size && offset + size <= exif.size(); ++i)
      number |= size_t(uint8_t(exif[offset + i])) << 8 * (isBigEndian ? size - 1 - i : i);
    return number;
  };
  size_t directory = read(4, 4), count = read(directory, 2);
  for (size_t i = 0, entry = directory + 2; i < count; ++i, entry += 12)
    if (read(entry, 2) == orientation) return int(read(entry + 8, 2));
  return 1;
}

void Orientation::MakeUpright(Pixels& pixels, int orientation) {
  constexpr struct {
    bool IsOnItsSide = false, IsMirrored = false, IsUpsideDown = false;  // for rows that begin at the bottom
  } turns[] = {{},           {false, true}, {false, true, true}, {false, false, true}, {true, true, true},
               {true, true}, {true},        {true, false, true}};
  if (orientation <= 1 || size_t(orientation) > std::size(turns)) return;
  auto& turn = turns[orientation - 1];
  auto original = pixels;
  if (turn.IsOnItsSide) std::swap(pixels.Width, pixels.Height);
  if (original.Bytes.empty()) return;  // the pixels weren't read, only their size
  for (int y = 0; y < pixels.Height; ++y)
    for (int x = 0; x < pixels.Width; ++x) {
      int fromX = turn.IsOnItsSide ? y : x, fromY = turn.IsOnItsSide ? x : y;
      if (turn.IsMirrored) fromX = original.Width - 1 - fromX;
      if (turn.IsUpsideDown) fromY = original.Height - 1 - fromY;
      std::memcpy(pixels.At(x, y), original.At(fromX, fromY), size_t(pixels.Channels));
    }
}

}  // namespace Kas
