#include "content/PbFile.h"

#include <stdexcept>

namespace Kas {

std::vector<std::string_view> PbFile::SplitRecords(std::string_view file) {
  auto take = [&](size_t size) {
    if (size > file.size()) throw std::runtime_error("The master data file ends early");
    auto taken = file.substr(0, size);
    file.remove_prefix(size);
    return taken;
  };
  if (!file.starts_with('C')) throw std::invalid_argument("Invalid stream header");
  take(1);
  take(uint8_t(take(1)[0]));

  std::vector<std::string_view> records;
  while (!file.empty()) {
    size_t size = 0;
    auto bytes = take(4);
    for (int i = 3; i >= 0; i--) size = size << 8 | uint8_t(bytes[i]);
    if (size == 0) break;
    records.push_back(take(size));
  }
  return records;
}

}  // namespace Kas
