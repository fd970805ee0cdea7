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
  /// Applies the chunks up to the end mark or the end. The first one's values share the buffer; those of the others do
  /// so when asked for. Throws at a damaged chunk, of which nothing is applied.
  void Read(bool shareAllSpan);
  /// Applies every chunk that is whole, leaves out what is damaged between them, and tells of it.
  std::optional<RecoveryInfo> ReadWithRecovery(bool shareAllSpan);
  /// The end of the last chunk applied; 0 before the first.
  size_t GetLastSucceededPosition() const { return lastSucceededPosition_; }
  /// Whether the log's first chunk is whole, which the later ones build on.
  static bool HasSoundStart(const ByteArray& log);

  std::vector<Chunk> SplitChunk();

 private:
  /// Where a chunk's parts lie.
  struct Frame {
    size_t Checked, Records, End;  // the checksum covers everything from the first on
    uint32_t Crc;
    int CommitId;
  };
  struct Entry {
    uint64_t Key;
    size_t Start, Length;  // of the value
    bool IsDeletion;
  };

  // These never throw. What doesn't fit clears isWhole_.
  uint8_t ReadByte();
  uint32_t ReadFixedInt();
  uint32_t ReadInt();
  uint64_t ReadKey();
  Entry ReadEntry();

  std::optional<Frame> ReadFrame(size_t position);
  bool HasWholeEntries(const Frame& frame);
  uint32_t CalcCrc(const Frame& frame) const;
  void ReadChunk(bool shareSpan);
  size_t FindChunk(size_t position, size_t limit);
  bool IsPadding() const;

  Cabinet* cabinet_;
  ByteArray buffer_;
  size_t position_;
  size_t end_ = 0;  // no read goes beyond it
  bool isWhole_ = true;
  size_t lastSucceededPosition_ = 0;
  int lastId_ = 0;  // 0 before the first chunk
};

}  // namespace Kas::QuillonCabinet
