#pragma once

#include <stdexcept>

#include "save/cabinet/Cabinet.h"

namespace Kas::QuillonCabinet {

/// One commit exactly as it is in the log, from its size field to its last record.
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

  /// Whether the header is valid. A buffer shorter than a header counts as valid, and is left unread.
  bool ReadHeader();
  /// Applies the chunks up to the end mark or the buffer's end. Values are copied, except those of the first chunk:
  /// they refer to the buffer, as all do with shareAllSpan. Throws at a damaged chunk, and applies nothing of it.
  void Read(bool shareAllSpan);
  /// Applies every intact chunk, skips what is damaged between them, and reports it.
  std::optional<RecoveryInfo> ReadWithRecovery(bool shareAllSpan);
  /// Returns the end position of the last chunk that was applied; 0 before the first.
  size_t GetLastSucceededPosition() const { return lastSucceededPosition_; }
  /// Whether the log's first chunk, on which the later ones build, is intact.
  static bool HasIntactStart(const ByteArray& log);

  std::vector<Chunk> SplitChunk();

 private:
  /// The positions of a chunk's parts.
  struct ChunkLayout {
    size_t CrcStart, Records, End;  // the checksum covers everything from CrcStart on
    uint32_t Crc;
    int CommitId;
  };
  struct Entry {
    uint64_t Key;
    size_t Start, Length;  // of the value
    bool IsDeletion;
  };

  // These never throw. Invalid data clears isValid_.
  uint8_t ReadByte();
  uint32_t ReadFixedInt();
  uint32_t ReadInt();
  uint64_t ReadKey();
  Entry ReadEntry();

  std::optional<ChunkLayout> ReadChunkLayout(size_t position);
  bool HasValidEntries(const ChunkLayout& layout);
  uint32_t CalcCrc(const ChunkLayout& layout) const;
  void ReadChunk(bool shareSpan);
  size_t FindChunk(size_t position, size_t limit);
  bool IsPadding() const;

  Cabinet* cabinet_;
  ByteArray buffer_;
  size_t position_;
  size_t end_ = 0;  // reading stops here
  bool isValid_ = true;
  size_t lastSucceededPosition_ = 0;
  int lastId_ = 0;  // 0 before the first chunk
};

}  // namespace Kas::QuillonCabinet
