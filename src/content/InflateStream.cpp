#include "content/InflateStream.h"

#include <stdexcept>

namespace Kas {

InflateStream::InflateStream(std::unique_ptr<InputStream> packed) : packed_(std::move(packed)) {
  char header[2];  // skipped, to read a raw stream: some writers leave out the checksum at its end
  packed_->Read(header);
  if (inflateInit2(&zlib_, -MAX_WBITS) != Z_OK) throw std::runtime_error("zlib can't start");
}

size_t InflateStream::Read(std::span<char> buffer) {
  zlib_.next_out = reinterpret_cast<Bytef*>(buffer.data());
  zlib_.avail_out = uInt(buffer.size());
  while (zlib_.avail_out > 0 && !hasEnded_) {
    if (zlib_.avail_in == 0) {
      zlib_.next_in = reinterpret_cast<Bytef*>(input_.data());
      zlib_.avail_in = uInt(packed_->Read(input_));
    }
    int result = inflate(&zlib_, Z_NO_FLUSH);
    hasEnded_ = result == Z_STREAM_END;
    if (result != Z_OK && !hasEnded_) throw std::runtime_error("a compressed file is damaged");
  }
  return buffer.size() - zlib_.avail_out;
}

}  // namespace Kas
