#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <unordered_set>
#include <vector>

namespace Kas {

/// Builds a pack, whose files are in the order in which they were added. The same files give the same bytes.
class PackWriter {
 public:
  void Add(std::string name, std::string content);  // throws if the name is too long or already there

  std::string GetBytes() const;
  void Write(const std::filesystem::path& file) const;  // replaces an existing file in one step

 private:
  struct Entry {
    std::string Name, Content;
  };
  std::vector<Entry> entries_;
  std::unordered_set<std::string> names_;
};

}  // namespace Kas
