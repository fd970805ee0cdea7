#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Kas {

/// Keeps a file open, so that it can be read even after another one has replaced it.
class HeldFile {
 public:
  explicit HeldFile(const std::filesystem::path& file);  // throws if it can't be read
  ~HeldFile();
  HeldFile(const HeldFile&) = delete;

  const std::filesystem::path& GetPath() const { return path_; }  // valid as long as this object exists

 private:
  int handle_;
  std::filesystem::path path_;
};

/// A file on disk, or a part of one. Assets are stored uncompressed in folders and packs, so that they can be read in
/// place.
struct FileRange {
  std::filesystem::path File;
  uint64_t Offset = 0, Size = 0;
  std::shared_ptr<const HeldFile> Held{};  // keeps a pack open, as an update may replace it meanwhile

  const std::filesystem::path& GetPath() const { return Held ? Held->GetPath() : File; }  // the path to open
  std::string Read() const;  // throws if the file can't be read or is too short
};

/// Throws if the file isn't there or can't be read.
std::string ReadFile(const std::filesystem::path& file);
/// Writes a new file, then puts it in the old one's place, so that a failure leaves the old one intact. Creates missing
/// folders. Errors name the file.
void ReplaceFile(const std::filesystem::path& file, std::string_view bytes);

/// Returns an error's text after the name of the file that it is about, unless the text has this name itself.
std::string DescribeError(const std::exception& error, const std::string& file);

/// The program's own files and the files that content adds, by path: "templates/ka1/SelectView.xml".
class Files {
 public:
  using Source = std::function<std::optional<FileRange>(std::string_view path)>;

  /// Adds a source of files. If several sources have the same path, the one mounted last is used.
  static void Mount(Source source);
  static void MountFolder(std::filesystem::path folder);
  static void MountPack(const std::filesystem::path& file);  // throws if the file isn't a pack
  static void Clear();

  /// Mounts a single file at a path until the end of a block. The destructor removes whatever was mounted last.
  class ScopedFile {
   public:
    ScopedFile(std::string path, FileRange range);
    ~ScopedFile() { sources.pop_back(); }
    ScopedFile(const ScopedFile&) = delete;
  };

  static std::optional<FileRange> Find(std::string_view path);
  static FileRange Get(std::string_view path);     // throws, naming the path, when there is none
  static std::string Read(std::string_view path);  // also throws then

 private:
  static inline std::vector<Source> sources;
};

}  // namespace Kas
