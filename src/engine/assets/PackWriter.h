#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <unordered_set>
#include <vector>

namespace Kas {

/// Makes a pack of files in the order in which they are added. The same files make the same pack, byte for byte.
class PackWriter {
 public:
  void Add(std::string name, std::string content);  // throws when the name is too long or already there

  std::string GetBytes() const;
  void Write(const std::filesystem::path& file) const;  // swapped in whole

 private:
  struct Entry {
    std::string Name, Content;
  };
  std::vector<Entry> entries_;
  std::unordered_set<std::string> names_;
};

}  // namespace Kas
