#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace Kas {

struct HistoryItem {
  std::string Title;
  int64_t LastUpdate = 0;  // seconds since 1970
};

/// What was last chosen in a developer's list, the newest first. It outlasts the program.
struct HistoryInfo {
  static constexpr size_t HistoryNum = 10;

  static std::vector<HistoryItem> Load(const std::string& key);
  /// What is in it already keeps its place.
  static void Save(const std::string& key, const std::string& title);
  static void Clear(const std::string& key);
};

}  // namespace Kas
