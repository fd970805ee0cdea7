#pragma once

#include <string_view>
#include <utility>

#include "engine/assets/Files.h"

namespace Kas {

/// A file seen as memory: only what is looked at gets read, and takes room.
class FileMap {
 public:
  FileMap() = default;
  explicit FileMap(const FileRange& file);  // throws when it can't be read
  FileMap(FileMap&& other) noexcept { *this = std::move(other); }
  FileMap& operator=(FileMap&& other) noexcept;
  ~FileMap();

  std::string_view GetBytes() const { return bytes_; }
  /// Gives back the room of all that was looked at. It is read again where it's needed.
  void Forget() const;

 private:
  std::string_view bytes_;
  void* start_ = nullptr;  // of the page that the bytes begin in
  size_t size_ = 0;
};

}  // namespace Kas
