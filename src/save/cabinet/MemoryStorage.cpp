#include "save/cabinet/MemoryStorage.h"

#include <algorithm>
#include <bit>

#include "save/cabinet/Errors.h"
#include "save/cabinet/Reader.h"

namespace Kas::QuillonCabinet {

Cabinet::MemoryStorage::MemoryStorage(size_t minSize, size_t maxInitialSize, ByteArray initial)
    : buffer_(std::move(initial)), hasInitialData_(buffer_ != nullptr) {
  if (!buffer_) buffer_ = std::make_shared<Bytes>();
  if (buffer_->size() > maxInitialSize) throw std::invalid_argument("Invalid buffer size");
  buffer_->resize(std::max({buffer_->size(), minSize, Writer::GetHeaderSize()}));
}

void Cabinet::MemoryStorage::Connect(Cabinet& cabinet) {
  if (cabinet_) throw InvalidOperation("Cabinet already connected");
  cabinet_ = &cabinet;
  auto end = hasInitialData_ ? ReadLog() : 0;
  writer_.emplace(cabinet, buffer_, end);
  if (end == 0) writer_->WriteHeader();
  else if (cabinet.recoveryInfo_) Rebuild();  // commits may only follow intact chunks
}

/// Returns where the next commit has to go; 0 when there is no log.
size_t Cabinet::MemoryStorage::ReadLog() {
  Reader reader(cabinet_, buffer_);
  if (!reader.ReadHeader()) {
    cabinet_->recoveryInfo_ = {0, "Invalid file header", 0};
    return 0;
  }
  cabinet_->recoveryInfo_ = reader.ReadWithRecovery(true);
  return std::max(reader.GetLastSucceededPosition(), Writer::GetHeaderSize());
}

bool Cabinet::MemoryStorage::CanCommit() const {
  CheckConnected();
  return writer_->Position() + writer_->GetCommitSize(false, true) <= buffer_->size();
}

void Cabinet::MemoryStorage::Commit() {
  if (!CanCommit()) Rebuild();
  writer_->Commit();
}

void Cabinet::MemoryStorage::Rebuild() {
  CheckConnected();
  auto size = std::max(writer_->GetDumpSize(true), writer_->GetCommitSize(false, true));  // the commit follows the dump
  buffer_ = std::make_shared<Bytes>(std::max(buffer_->size(), std::bit_ceil(2 * size)));
  writer_.emplace(*cabinet_, buffer_);
  writer_->WriteHeader();
  writer_->Dump();
}

Bytes Cabinet::MemoryStorage::Dump() {
  CheckConnected();
  cabinet_->Commit();
  return {buffer_->begin(), buffer_->begin() + ptrdiff_t(BinarySize())};
}

void Cabinet::MemoryStorage::CheckConnected() const {
  if (!cabinet_) throw InvalidOperation("No cabinet connected");
}

}  // namespace Kas::QuillonCabinet
