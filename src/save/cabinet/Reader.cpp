#include "save/cabinet/Reader.h"

#include <fmt/format.h>

#include <algorithm>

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

bool Cabinet::Reader::HasIntactStart(const ByteArray& log) {
  constexpr auto start = LogFormat::Header.size();
  return Reader(nullptr, log).FindChunk(start, start + 1) == start;
}

void Cabinet::Reader::Read(bool shareAllSpan) {
  for (auto isFirst = true; position_ < buffer_->size() && (*buffer_)[position_] != 0; isFirst = false)
    ReadChunk(isFirst || shareAllSpan);
}

void Cabinet::Reader::ReadChunk(bool shareSpan) {
  auto layout = ReadChunkLayout(position_);
  if (!layout) throw RecoverableException("Invalid chunk size");
  if (auto computed = CalcCrc(*layout); computed != layout->Crc)
    throw InvalidCrcException(fmt::format("Invalid CRC error, saved {} but {}", layout->Crc, computed));
  if (!HasValidEntries(*layout)) throw RecoverableException("Invalid record");
  if (lastId_ != 0 && layout->CommitId != lastId_ + 1)
    throw RecoverableException(fmt::format("Invalid commit ID, expect {} but {}", lastId_ + 1, layout->CommitId));

  for (position_ = layout->Records; position_ < layout->End;) {
    auto entry = ReadEntry();
    if (entry.IsDeletion) {
      cabinet_->Remove(entry.Key);
      continue;
    }
    ByteSpan data(buffer_, entry.Start, entry.Length, true);
    cabinet_->Insert(entry.Key, shareSpan ? data : data.Unshare());
  }
  lastId_ = layout->CommitId;
  cabinet_->commitId_ = std::max(cabinet_->commitId_, lastId_);
  lastSucceededPosition_ = position_;
}

std::optional<RecoveryInfo> Cabinet::Reader::ReadWithRecovery(bool shareAllSpan) {
  std::optional<RecoveryInfo> info;
  auto start = position_;
  while (true) {
    std::string fault = "Invalid end mark";
    try {
      Read(shareAllSpan);
      if (IsPadding()) break;
    } catch (const RecoverableException& error) {
      fault = error.what();
    }
    if (!info) info = {0, fault, lastSucceededPosition_};
    position_ = FindChunk(std::max(start, lastSucceededPosition_), buffer_->size());
    lastId_ = 0;  // the next chunk needn't follow the last chunk that was read
  }
  if (info) info->CommitId = cabinet_->commitId_;
  return info;
}

/// Finds the first intact chunk from a position on with a commit id above the last chunk's, or returns the limit.
/// Lengths rule out nearly every wrong position, so few checksums are needed.
size_t Cabinet::Reader::FindChunk(size_t position, size_t limit) {
  for (; position < limit; position++) {
    auto layout = ReadChunkLayout(position);
    if (layout && layout->CommitId > lastId_ && HasValidEntries(*layout) && CalcCrc(*layout) == layout->Crc) break;
  }
  return position;
}

bool Cabinet::Reader::IsPadding() const {
  return std::all_of(buffer_->begin() + ptrdiff_t(position_), buffer_->end(), [](uint8_t byte) { return byte == 0; });
}

std::vector<Cabinet::Chunk> Cabinet::Reader::SplitChunk() {
  if (!ReadHeader()) throw std::runtime_error("Invalid header");
  std::vector<Chunk> chunks;
  while (position_ < buffer_->size() && (*buffer_)[position_] != 0) {
    auto start = position_;
    auto layout = ReadChunkLayout(start);
    if (!layout) throw RecoverableException("Invalid chunk size");
    auto id = layout->CommitId;
    if (!chunks.empty() && id != chunks.back().CommitId + 1)
      throw std::runtime_error(fmt::format("Invalid commit ID, expect {} but {}", chunks.back().CommitId + 1, id));
    chunks.push_back({id, layout->Crc, {buffer_, start, layout->End - start, false}});
    position_ = layout->End;
  }
  return chunks;
}

/// Reads where the parts of the chunk at a position are. Returns none if their lengths don't fit.
std::optional<Cabinet::Reader::ChunkLayout> Cabinet::Reader::ReadChunkLayout(size_t position) {
  position_ = position;
  end_ = buffer_->size();
  isValid_ = true;
  auto size = ReadInt();
  if (!isValid_ || size > end_ - position_) return {};
  end_ = position_ + size;
  auto crc = ReadFixedInt();
  auto crcStart = position_;
  auto id = ReadInt();
  if (!isValid_ || id >= LogFormat::MaxVarint) return {};  // no commit could follow that id
  return ChunkLayout{crcStart, position_, end_, crc, int(id)};
}

bool Cabinet::Reader::HasValidEntries(const ChunkLayout& layout) {
  position_ = layout.Records;
  end_ = layout.End;
  while (isValid_ && position_ < end_) ReadEntry();
  return isValid_;
}

uint32_t Cabinet::Reader::CalcCrc(const ChunkLayout& layout) const {
  return Crc32::Calc(*buffer_, layout.CrcStart, layout.End - layout.CrcStart);
}

uint8_t Cabinet::Reader::ReadByte() {
  isValid_ &= position_ < end_;
  return isValid_ ? (*buffer_)[position_++] : 0;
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
  isValid_ = false;
  return 0;
}

uint64_t Cabinet::Reader::ReadKey() {
  auto length = ReadInt();
  isValid_ &= length >= 1 && length <= CabinetKey::UInt64MaxLength + 1;
  uint64_t key = 0;
  for (int shift = 56; isValid_ && length > 1; length--, shift -= 8) key |= uint64_t(ReadByte()) << shift;
  return key;
}

Cabinet::Reader::Entry Cabinet::Reader::ReadEntry() {
  auto key = ReadKey();
  if (position_ < end_ && (*buffer_)[position_] == 0) return {key, position_++, 0, true};
  auto length = ReadInt();
  isValid_ &= length >= 1 && length - 1 <= end_ - position_;
  if (!isValid_) return {};
  position_ += length - 1;
  return {key, position_ - (length - 1), length - 1, false};
}

}  // namespace Kas::QuillonCabinet
