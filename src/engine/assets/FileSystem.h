#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Files.h"
#include "engine/assets/Hash128.h"

namespace Kas {

enum class FileType { File, Packed, Stream };  // a stream has to be read from its start

namespace Game {

/// The position of a file's bytes on disk.
struct FileInfo {
  std::string Path;
  Hash128 Hash;
  Kas::FileType FileType = Kas::FileType::File;
  std::string PackFilePath;
  int32_t Position = 0, Size = 0;
  std::shared_ptr<const HeldFile> Held{};

  bool IsFile() const { return FileType == Kas::FileType::File; }
  bool IsBlock() const { return FileType != Kas::FileType::Stream; }
  /// Throws if the file is stored compressed.
  FileRange GetRange() const {
    if (!IsBlock()) throw std::runtime_error(Path + " is read in place, so it must be stored uncompressed");
    return {PackFilePath, uint64_t(Position), uint64_t(Size), Held};
  }
};

}  // namespace Game

struct FileNotFound : std::runtime_error {
  using runtime_error::runtime_error;
  static FileNotFound Of(std::string_view path) { return FileNotFound("File " + std::string(path) + " not found."); }
};

/// A file's contents, which can be read only once, from start to end.
class InputStream {
 public:
  virtual ~InputStream() = default;
  virtual size_t Read(std::span<char> buffer) = 0;  // returns how many bytes it has read; 0 at the end
};

/// Read-only files by path: a pack, the content store, or several of them in order. Paths are compared exactly.
class IFileSystem {
 public:
  virtual ~IFileSystem() = default;
  virtual std::vector<std::string> GetFiles() const = 0;
  virtual std::optional<Game::FileInfo> GetFileInfo(std::string_view path) const = 0;
  virtual std::unique_ptr<InputStream> OpenRead(std::string_view path) const = 0;  // throws if there is no such file
  virtual std::string ReadAllBytes(std::string_view path) const = 0;               // also throws then
  virtual bool Exists(std::string_view path) const = 0;

  /// Reads a text file, and returns it as UTF-8. UTF-16 and UTF-32 are converted if they begin with a byte-order mark;
  /// the mark itself is left out.
  std::string ReadAllText(std::string_view path) const;
};

}  // namespace Kas
