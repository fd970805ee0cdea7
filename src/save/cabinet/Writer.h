#pragma once

#include "save/cabinet/Cabinet.h"
#include "save/cabinet/LogFormat.h"

namespace Kas::QuillonCabinet {

/// Writes a cabinet's changes, or all its records, as one chunk of a log.
class Cabinet::Writer {
 public:
  Writer(Cabinet& cabinet, ByteArray buffer, size_t position = 0)
      : cabinet_(cabinet), buffer_(std::move(buffer)), position_(position) {}

  static constexpr size_t GetHeaderSize() { return LogFormat::Header.size(); }
  static size_t PutHeader(Bytes& buffer, size_t position);
  void WriteHeader() { position_ = PutHeader(*buffer_, position_); }

  /// Returns the size of the next chunk without its size field; with the header, includes that field, too.
  size_t GetCommitSize(bool isDump, bool withHeader) const;
  size_t GetDumpSize(bool withHeader) const { return GetCommitSize(true, withHeader); }

  /// Appends the changes and raises the commit id. Returns false if there are no changes.
  bool Commit(bool isDump = false);
  /// Appends all live records, which from then on share the buffer.
  bool Dump() { return Commit(true); }
  void Reset() { position_ = 0; }

  const ByteArray& Buffer() const { return buffer_; }
  size_t Position() const { return position_; }

 private:
  template <class Call>
  void ForEachRecord(bool isDump, Call call) const;

  static size_t SizeInt(size_t value);
  static size_t SizeRecord(uint64_t key, const Record& record);
  void WriteFixedInt(size_t position, uint32_t value);
  void WriteInt(size_t value);
  void WriteBytes(std::span<const uint8_t> bytes);
  void WriteRecord(uint64_t key, Record& record, bool isDump);

  Cabinet& cabinet_;
  ByteArray buffer_;
  size_t position_;
};

}  // namespace Kas::QuillonCabinet
