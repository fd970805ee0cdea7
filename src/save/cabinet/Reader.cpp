#include "save/cabinet/Reader.h"

#include <fmt/format.h>

#include "save/cabinet/Crc32.h"
#include "save/cabinet/LogFormat.h"

namespace Kas::QuillonCabinet {

bool Cabinet::Reader::ReadHeader() {
  if (buffer_->size() < LogFormat::Header.size()) return true;
  end_ = buffer_->size();
  for (auto expected : LogFormat::Header)
    if (ReadByte() != expected) return false;
  return true;
}

size_t Cabinet::Reader::Read(bool shareAllSpan, size_t end) {
  auto isFirst = true;
  while (position_ < end) {
    end_ = end;
    auto size = ReadInt();
    if (size == 0) break;
    if (size < LogFormat::CrcSize || size > end - position_) throw RecoverableException("Invalid chunk size");
    ReadChunk(size, isFirst || shareAllSpan);
    lastSucceededPosition_ = position_;
    isFirst = false;
  }
  return position_;
}

void Cabinet::Reader::ReadChunk(size_t size, bool shareSpan) {
  auto start = position_;
  end_ = start + size;
  auto saved = ReadFixedInt();
  auto computed = Crc32::Calc(*buffer_, position_, end_ - position_);
  if (saved != computed) throw InvalidCrcException(fmt::format("Invalid CRC error, saved {} but {}", saved, computed));

  auto id = int(ReadInt());
  if (size_t(id) >= LogFormat::MaxVarint) throw RecoverableException("Invalid commit ID");  // none could follow
  if (cabinet_->commitId_ != 0 && id != cabinet_->commitId_ + 1)
    throw RecoverableException(fmt::format("Invalid commit ID, expect {} but {}", cabinet_->commitId_ + 1, id));
  cabinet_->commitId_ = id;
  while (position_ < end_) ReadBlock(shareSpan);
}

std::optional<RecoveryInfo> Cabinet::Reader::ReadWithRecovery(bool shareAllSpan) {
  auto start = position_;
  try {
    Read(shareAllSpan, buffer_->size());
    return {};
  } catch (const RecoverableException& error) {
    cabinet_->ClearAllRecords();  // the damaged chunk may have been applied in part
    position_ = start;
    Read(shareAllSpan, lastSucceededPosition_);
    return RecoveryInfo{cabinet_->commitId_, error.what(), lastSucceededPosition_};
  }
}

std::vector<Cabinet::Chunk> Cabinet::Reader::SplitChunk() {
  if (!ReadHeader()) throw std::runtime_error("Invalid header");
  end_ = buffer_->size();
  std::vector<Chunk> chunks;
  while (position_ < end_) {
    auto start = position_;
    auto size = ReadInt();
    if (size == 0) break;
    auto end = position_ + size;
    auto crc = ReadFixedInt();
    auto id = int(ReadInt());
    if (!chunks.empty() && id != chunks.back().CommitId + 1)
      throw std::runtime_error(fmt::format("Invalid commit ID, expect {} but {}", chunks.back().CommitId + 1, id));
    if (position_ > end) throw RecoverableException("Invalid chunk size");
    chunks.push_back({id, crc, {buffer_, start, end - start, false}});
    position_ = end;
  }
  return chunks;
}

uint8_t Cabinet::Reader::ReadByte() {
  if (position_ >= end_) throw RecoverableException("Invalid chunk size");
  return (*buffer_)[position_++];
}

uint32_t Cabinet::Reader::ReadFixedInt() {
  uint32_t value = 0;
  for (int shift = 0; shift < 32; shift += 8) value |= uint32_t(ReadByte()) << shift;
  return value;
}

uint32_t Cabinet::Reader::ReadInt() {
  uint32_t value = 0;
  for (int shift = 0; shift < 28; shift += 7) {
    auto byte = ReadByte();
    value |= uint32_t(byte & 0x7F) << shift;
    if (byte < 0x80) return value;
  }
  throw RecoverableException("Invalid number");
}

uint64_t Cabinet::Reader::ReadKey() {
  auto length = ReadInt();
  if (length < 1 || length > CabinetKey::UInt64MaxLength + 1) throw RecoverableException("Invalid key length");
  uint64_t key = 0;
  for (int shift = 56; length > 1; length--, shift -= 8) key |= uint64_t(ReadByte()) << shift;
  return key;
}

ByteSpan Cabinet::Reader::ReadSpan() {
  auto length = size_t(ReadInt());
  if (length-- == 0) throw RecoverableException("Invalid span length");
  if (length > end_ - position_) throw RecoverableException("Invalid chunk size");
  position_ += length;
  return {buffer_, position_ - length, length, true};
}

void Cabinet::Reader::ReadBlock(bool shareSpan) {
  auto key = ReadKey();
  if (position_ < end_ && (*buffer_)[position_] == 0) {
    position_++;
    return cabinet_->Remove(key);
  }
  auto data = ReadSpan();
  cabinet_->Insert(key, shareSpan ? data : data.Unshare());
}

}  // namespace Kas::QuillonCabinet
