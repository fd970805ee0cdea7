#pragma once

#include <zlib.h>

#include <array>
#include <memory>

#include "engine/assets/FileSystem.h"

namespace Kas {

/// Unpacks a zlib stream while it is read.
class InflateStream : public InputStream {
 public:
  explicit InflateStream(std::unique_ptr<InputStream> packed);
  ~InflateStream() override { inflateEnd(&zlib_); }
  size_t Read(std::span<char> buffer) override;  // throws if the stream is damaged

 private:
  std::unique_ptr<InputStream> packed_;
  z_stream zlib_{};
  std::array<char, 16384> input_;
  bool hasEnded_ = false;
};

}  // namespace Kas
