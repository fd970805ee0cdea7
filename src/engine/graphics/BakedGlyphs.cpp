#include "engine/graphics/BakedGlyphs.h"

#include <algorithm>
#include <cstring>

namespace Kas {

constexpr size_t headerSize = 4;

BakedGlyphs::Entry BakedGlyphs::GetEntry(size_t index) const {
  Entry entry;
  std::memcpy(&entry, file_.GetBytes().data() + headerSize + index * sizeof(Entry), sizeof(Entry));
  return entry;
}

Pixels BakedGlyphs::Find(char32_t code) const {
  auto file = file_.GetBytes();
  uint32_t count = 0;
  if (file.size() < headerSize) return {};
  std::memcpy(&count, file.data(), sizeof count);
  size_t low = 0, high = std::min<size_t>(count, (file.size() - headerSize) / sizeof(Entry));
  while (low < high) {
    size_t middle = (low + high) / 2;
    auto entry = GetEntry(middle);
    if (entry.Code == code) {
      if (entry.Offset > file.size() || file.size() - entry.Offset < size_t(entry.Width) * entry.Height) return {};
      Pixels field(entry.Width, entry.Height, 1);
      std::memcpy(field.Bytes.data(), file.data() + entry.Offset, field.Bytes.size());
      return field;
    }
    if (entry.Code < code) low = middle + 1;
    else high = middle;
  }
  return {};
}

std::string BakedGlyphs::Write(const std::map<char32_t, Pixels>& fields) {
  std::string entries, bytes;
  auto count = uint32_t(fields.size());
  size_t start = headerSize + count * sizeof(Entry);
  for (auto& [code, field] : fields) {
    Entry entry{code, uint32_t(start + bytes.size()), uint16_t(field.Width), uint16_t(field.Height)};
    entries.append(reinterpret_cast<char*>(&entry), sizeof entry);
    bytes.append(field.Bytes.begin(), field.Bytes.end());
  }
  return std::string(reinterpret_cast<char*>(&count), sizeof count) + entries + bytes;
}

}  // namespace Kas
