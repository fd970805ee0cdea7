#pragma once

#include <algorithm>

#include "engine/assets/FileSystem.h"

namespace Kas {

/// Reads bytes that are already in memory.
class MemoryStream : public InputStream {
 public:
  explicit MemoryStream(std::string bytes) : bytes_(std::move(bytes)) {}
  size_t Read(std::span<char> buffer) override {
    size_t count = std::min(buffer.size(), bytes_.size() - position_);
    std::copy_n(bytes_.data() + position_, count, buffer.data());
    position_ += count;
    return count;
  }

 private:
  std::string bytes_;
  size_t position_ = 0;
};

}  // namespace Kas
