#pragma once

#include <string_view>
#include <utility>

#include "engine/assets/Files.h"

namespace Kas {

/// A file mapped into memory: only the parts that are used get read and take up room.
class MappedFile {
 public:
  MappedFile() = default;
  explicit MappedFile(const FileRange& file);  // throws if it can't be read
  MappedFile(MappedFile&& other) noexcept { *this = std::move(other); }
  MappedFile& operator=(MappedFile&& other) noexcept;
  ~MappedFile();

  std::string_view GetBytes() const { return bytes_; }
  /// Frees the memory of all parts read so far. They are read again when they are needed.
  void FreeMemory() const;

 private:
  std::string_view bytes_;
  void* start_ = nullptr;  // of the page that the bytes begin in
  size_t size_ = 0;
};

}  // namespace Kas
