#pragma once

#include "engine/assets/FileSystem.h"

namespace Kas {

/// The files of one pack. They are read in place when they are needed; only the pack's table is kept in memory. If an
/// update replaces the pack, this object still reads the old one.
class PackFileSystem : public IFileSystem {
 public:
  /// All three throw if the table is invalid.
  explicit PackFileSystem(const std::filesystem::path& file);
  explicit PackFileSystem(FileRange range);  // a pack within another file
  static PackFileSystem FromMemory(std::string bytes);

  std::vector<std::string> GetFiles() const override;
  std::optional<Game::FileInfo> GetFileInfo(std::string_view path) const override;
  std::unique_ptr<InputStream> OpenRead(std::string_view path) const override;
  std::string ReadAllBytes(std::string_view path) const override;
  bool Exists(std::string_view path) const override { return Find(path).has_value(); }

  /// Returns where a file is on disk, or none if the pack doesn't have it. Throws if the table places it outside the
  /// pack.
  std::optional<FileRange> GetRange(std::string_view path) const;

 private:
  struct Entry {
    std::string_view Name;
    int32_t Position, Size;
    std::string_view Hash;
  };
  struct Slot {  // of the hash table; free if EntryOffset is 0
    uint32_t Hash = 0, EntryOffset = 0;
  };

  PackFileSystem() = default;
  void ReadTable();
  void Index();
  std::optional<Entry> Find(std::string_view path) const;
  std::string_view GetName(size_t offset) const {
    return std::string_view(table_).substr(offset + 1, uint8_t(table_[offset]));
  }
  FileRange GetRange(const Entry& entry) const;

  FileRange pack_;                 // without a path when the pack is in memory
  std::string data_;               // the whole pack, if it is in memory
  std::string table_;              // the start of the pack, copied from the file
  std::vector<uint32_t> entries_;  // where each entry begins in the table
  std::vector<Slot> slots_;
};

}  // namespace Kas
