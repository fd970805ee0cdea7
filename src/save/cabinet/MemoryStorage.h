#pragma once

#include "save/cabinet/Writer.h"

namespace Kas::QuillonCabinet {

/// Keeps the log in a buffer that grows.
class Cabinet::MemoryStorage : public Cabinet::IStorage {
 public:
  /// Takes over the initial bytes, which nobody may change afterwards.
  MemoryStorage(size_t minSize, size_t maxInitialSize, ByteArray initial = {});

  void Connect(Cabinet& cabinet) override;
  void Commit() override;
  void Rebuild();
  bool CanCommit() const;
  /// Commits, and returns a copy of the log.
  Bytes Dump();

  size_t BinarySize() const { return writer_->Position(); }
  const ByteArray& BinaryBuffer() const { return buffer_; }  // may be longer than the log

 private:
  void CheckConnected() const;
  size_t ReadLog();

  Cabinet* cabinet_ = nullptr;
  ByteArray buffer_;
  bool hasInitialData_;
  std::optional<Writer> writer_;
};

}  // namespace Kas::QuillonCabinet
