#pragma once

#include <stdexcept>

#include "save/cabinet/Cabinet.h"

namespace Kas::QuillonCabinet {

/// One commit as it stands in the log, from its size field to its last record.
struct Cabinet::Chunk {
  int CommitId;
  uint32_t Crc32;
  ByteSpan Data;
};

/// Reads a log into a cabinet, or cuts it into chunks.
class Cabinet::Reader {
 public:
  struct RecoverableException : std::runtime_error {
    using std::runtime_error::runtime_error;
  };
  struct InvalidCrcException : RecoverableException {
    using RecoverableException::RecoverableException;
  };

  Reader(Cabinet* cabinet, ByteArray buffer, size_t position = 0)
      : cabinet_(cabinet), buffer_(std::move(buffer)), position_(position) {}

  /// A buffer shorter than a header passes, and nothing of it is taken.
  bool ReadHeader();
  /// Applies the chunks up to the end position or the end mark. The first one's values share the buffer; those of
  /// the others do so when asked for.
  size_t Read(bool shareAllSpan, size_t end);
  /// Reads everything before the first damage, and tells of it.
  std::optional<RecoveryInfo> ReadWithRecovery(bool shareAllSpan);
  /// The end of the last chunk applied whole; 0 before the first.
  size_t GetLastSucceededPosition() const { return lastSucceededPosition_; }

  std::vector<Chunk> SplitChunk();

 private:
  uint8_t ReadByte();
  uint32_t ReadFixedInt();
  uint32_t ReadInt();
  uint64_t ReadKey();
  ByteSpan ReadSpan();
  void ReadBlock(bool shareSpan);
  void ReadChunk(size_t size, bool shareSpan);

  Cabinet* cabinet_;
  ByteArray buffer_;
  size_t position_;
  size_t end_ = 0;  // no read goes beyond it
  size_t lastSucceededPosition_ = 0;
};

}  // namespace Kas::QuillonCabinet
