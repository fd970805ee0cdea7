#pragma once

#include <fstream>

#include "engine/assets/FileSystem.h"

namespace Kas {

/// Reads a part of a file from start to end, with a file handle of its own.
class LimitedInputStream : public InputStream {
 public:
  explicit LimitedInputStream(const FileRange& range)
      : file_(range.GetPath(), std::ios::binary), bytesLeft_(range.Size) {
    file_.seekg(std::streamoff(range.Offset));
    if (!file_) throw FileNotFound::Of(range.File.string());
  }

  size_t Read(std::span<char> buffer) override {
    file_.read(buffer.data(), std::streamsize(std::min<uint64_t>(buffer.size(), bytesLeft_)));
    auto count = size_t(file_.gcount());
    bytesLeft_ -= count;
    return count;
  }

 private:
  std::ifstream file_;
  uint64_t bytesLeft_;
};

}  // namespace Kas
