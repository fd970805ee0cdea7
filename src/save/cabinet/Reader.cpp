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

bool Cabinet::Reader::HasSoundStart(const ByteArray& log) {
  constexpr auto start = LogFormat::Header.size();
  return Reader(nullptr, log).FindChunk(start, start + 1) == start;
}

void Cabinet::Reader::Read(bool shareAllSpan) {
  for (auto isFirst = true; position_ < buffer_->size() && (*buffer_)[position_] != 0; isFirst = false)
    ReadChunk(isFirst || shareAllSpan);
}

void Cabinet::Reader::ReadChunk(bool shareSpan) {
  auto frame = ReadFrame(position_);
  if (!frame) throw RecoverableException("Invalid chunk size");
  if (auto computed = CalcCrc(*frame); computed != frame->Crc)
    throw InvalidCrcException(fmt::format("Invalid CRC error, saved {} but {}", frame->Crc, computed));
  if (!HasWholeEntries(*frame)) throw RecoverableException("Invalid record");
  if (lastId_ != 0 && frame->CommitId != lastId_ + 1)
    throw RecoverableException(fmt::format("Invalid commit ID, expect {} but {}", lastId_ + 1, frame->CommitId));

  for (position_ = frame->Records; position_ < frame->End;) {
    auto entry = ReadEntry();
    if (entry.IsDeletion) {
      cabinet_->Remove(entry.Key);
      continue;
    }
    ByteSpan data(buffer_, entry.Start, entry.Length, true);
    cabinet_->Insert(entry.Key, shareSpan ? data : data.Unshare());
  }
  lastId_ = frame->CommitId;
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
    lastId_ = 0;  // it needn't follow on what was read
  }
  if (info) info->CommitId = cabinet_->commitId_;
  return info;
}

/// The first whole chunk from a position on whose number is higher than the last one's; the limit when there is none.
/// Nearly every wrong place is told by its lengths, so that few checksums are taken.
size_t Cabinet::Reader::FindChunk(size_t position, size_t limit) {
  for (; position < limit; position++) {
    auto frame = ReadFrame(position);
    if (frame && frame->CommitId > lastId_ && HasWholeEntries(*frame) && CalcCrc(*frame) == frame->Crc) break;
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
    auto frame = ReadFrame(start);
    if (!frame) throw RecoverableException("Invalid chunk size");
    auto id = frame->CommitId;
    if (!chunks.empty() && id != chunks.back().CommitId + 1)
      throw std::runtime_error(fmt::format("Invalid commit ID, expect {} but {}", chunks.back().CommitId + 1, id));
    chunks.push_back({id, frame->Crc, {buffer_, start, frame->End - start, false}});
    position_ = frame->End;
  }
  return chunks;
}

/// None when its lengths don't fit.
std::optional<Cabinet::Reader::Frame> Cabinet::Reader::ReadFrame(size_t position) {
  position_ = position;
  end_ = buffer_->size();
  isWhole_ = true;
  auto size = ReadInt();
  if (!isWhole_ || size > end_ - position_) return {};
  end_ = position_ + size;
  auto crc = ReadFixedInt();
  auto checked = position_;
  auto id = ReadInt();
  if (!isWhole_ || id >= LogFormat::MaxVarint) return {};  // no commit could follow that id
  return Frame{checked, position_, end_, crc, int(id)};
}

bool Cabinet::Reader::HasWholeEntries(const Frame& frame) {
  position_ = frame.Records;
  end_ = frame.End;
  while (isWhole_ && position_ < end_) ReadEntry();
  return isWhole_;
}

uint32_t Cabinet::Reader::CalcCrc(const Frame& frame) const {
  return Crc32::Calc(*buffer_, frame.Checked, frame.End - frame.Checked);
}

uint8_t Cabinet::Reader::ReadByte() {
  isWhole_ &= position_ < end_;
  return isWhole_ ? (*buffer_)[position_++] : 0;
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
  isWhole_ = false;
  return 0;
}

uint64_t Cabinet::Reader::ReadKey() {
  auto length = ReadInt();
  isWhole_ &= length >= 1 && length <= CabinetKey::UInt64MaxLength + 1;
  uint64_t key = 0;
  for (int shift = 56; isWhole_ && length > 1; length--, shift -= 8) key |= uint64_t(ReadByte()) << shift;
  return key;
}

Cabinet::Reader::Entry Cabinet::Reader::ReadEntry() {
  auto key = ReadKey();
  if (position_ < end_ && (*buffer_)[position_] == 0) return {key, position_++, 0, true};
  auto length = ReadInt();
  isWhole_ &= length >= 1 && length - 1 <= end_ - position_;
  if (!isWhole_) return {};
  position_ += length - 1;
  return {key, position_ - (length - 1), length - 1, false};
}

}  // namespace Kas::QuillonCabinet
