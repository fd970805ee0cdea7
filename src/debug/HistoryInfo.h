#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace Kas {

struct HistoryItem {
  std::string Title;
  int64_t LastUpdate = 0;  // seconds since 1970
};

/// The entries that were last chosen in a developer's list, kept between runs of the program.
struct HistoryInfo {
  static constexpr size_t HistoryNum = 10;

  static std::vector<HistoryItem> Load(const std::string& key);
  /// Puts a new title first. A known title keeps its place until the next new title sorts the list by time.
  static void Save(const std::string& key, const std::string& title);
  static void Clear(const std::string& key);
};

}  // namespace Kas
