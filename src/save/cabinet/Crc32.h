#pragma once

#include <fmt/format.h>
#include <zlib.h>

#include <stdexcept>

#include "save/cabinet/ByteSpan.h"

namespace Kas::QuillonCabinet {

struct Crc32 {
  static uint32_t Calc(const Bytes& buffer, size_t start, size_t length) {
    if (start > buffer.size() || length > buffer.size() - start)
      throw std::invalid_argument(
          fmt::format("Invalid argument buflen={}, start = {}, len={}", buffer.size(), start, length));
    return uint32_t(crc32_z(0, buffer.data() + start, length));
  }
};

}  // namespace Kas::QuillonCabinet
