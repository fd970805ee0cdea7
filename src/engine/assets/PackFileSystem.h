#pragma once

#include "engine/assets/FileSystem.h"

namespace Kas {

/// One pack: the files in it are read where they lie, as they were when it was opened. Only its table is kept in
/// memory.
class PackFileSystem : public IFileSystem {
 public:
  /// All three throw when the table is wrong.
  explicit PackFileSystem(const std::filesystem::path& file);
  explicit PackFileSystem(FileRange range);  // a pack within another file
  static PackFileSystem FromMemory(std::string bytes);

  std::vector<std::string> GetFiles() const override;
  std::optional<Game::FileInfo> GetFileInfo(std::string_view path) const override;
  std::unique_ptr<InputStream> OpenRead(std::string_view path) const override;
  std::string ReadAllBytes(std::string_view path) const override;
  bool Exists(std::string_view path) const override { return Find(path).has_value(); }

  /// Where a file lies on disk; none when the pack doesn't have it. Throws when it would lie outside the pack.
  std::optional<FileRange> GetRange(std::string_view path) const;

 private:
  struct Entry {
    std::string_view Name;
    int32_t Position, Size;
    std::string_view Hash;
  };
  struct Place {  // in a hash table; an entry at 0 means that the place is free
    uint32_t Hash = 0, EntryAt = 0;
  };

  PackFileSystem() = default;
  void ReadTable();
  void Index();
  std::optional<Entry> Find(std::string_view path) const;
  std::string_view GetName(size_t at) const { return std::string_view(table_).substr(at + 1, uint8_t(table_[at])); }
  FileRange GetRange(const Entry& entry) const;

  FileRange pack_;                 // its file is none when the pack is in memory
  std::string data_;               // of a pack in memory
  std::string table_;              // the pack's start, as it stands in the file
  std::vector<uint32_t> entries_;  // where each begins in the table
  std::vector<Place> places_;
};

}  // namespace Kas
