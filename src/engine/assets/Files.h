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

/// Keeps a file as it was opened, whatever takes its place.
class HeldFile {
 public:
  explicit HeldFile(const std::filesystem::path& file);  // throws when it can't be read
  ~HeldFile();
  HeldFile(const HeldFile&) = delete;

  const std::filesystem::path& GetPath() const { return path_; }  // leads there as long as this lives

 private:
  int handle_;
  std::filesystem::path path_;
};

/// A stretch of a file on disk. Assets lie uncompressed in folders and packs, and are read where they lie.
struct FileRange {
  std::filesystem::path File;
  uint64_t Offset = 0, Size = 0;
  std::shared_ptr<const HeldFile> Held{};  // of a pack: an update may swap it while the game runs

  const std::filesystem::path& GetPath() const { return Held ? Held->GetPath() : File; }  // what to open
  std::string Read() const;  // throws when the file can't be read or is too short
};

/// Throws when the file isn't there or can't be read.
std::string ReadFile(const std::filesystem::path& file);
/// Writes a file beside its place and swaps it in, so that a failure leaves the old one whole. Makes missing folders.
/// Throws, naming the file.
void ReplaceFile(const std::filesystem::path& file, std::string_view bytes);

/// The files that the program comes with, and those that content adds, by path: "templates/ka1/SelectView.xml".
class Files {
 public:
  using Source = std::function<std::optional<FileRange>(std::string_view path)>;

  /// Of several sources with the same path, the last one mounted serves.
  static void Mount(Source source);
  static void MountFolder(std::filesystem::path folder);
  static void MountPack(const std::filesystem::path& file);  // throws when it isn't one
  static void Clear();

  /// Puts one more file at a path, until the end of a block.
  class Lend {
   public:
    Lend(std::string path, FileRange range);
    ~Lend() { sources.pop_back(); }
    Lend(const Lend&) = delete;
  };

  static std::optional<FileRange> Find(std::string_view path);
  static FileRange Get(std::string_view path);     // throws, naming the path, when there is none
  static std::string Read(std::string_view path);  // the same

 private:
  static inline std::vector<Source> sources;
};

}  // namespace Kas
