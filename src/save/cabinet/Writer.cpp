#include "save/cabinet/Writer.h"

#include <fmt/format.h>

#include <algorithm>
#include <ranges>
#include <stdexcept>

#include "save/cabinet/Crc32.h"

namespace Kas::QuillonCabinet {

size_t Cabinet::Writer::PutHeader(Bytes& buffer, size_t position) {
  std::ranges::copy(LogFormat::Header, buffer.begin() + ptrdiff_t(position));
  return position + GetHeaderSize();
}

/// Calls a function for each record to be written: for a commit, the changes, the latest first; for a dump, the live
/// records in key order.
template <class Call>
void Cabinet::Writer::ForEachRecord(bool isDump, Call call) const {
  if (isDump) {
    for (auto& [key, record] : cabinet_.records_)
      if (!record.IsDeleted) call(key, record);
    return;
  }
  auto& dirty = cabinet_.dirty_;
  for (auto key = dirty.rbegin(); key != dirty.rend(); ++key) call(*key, cabinet_.records_.at(*key));
}

size_t Cabinet::Writer::GetCommitSize(bool isDump, bool withHeader) const {
  auto size = LogFormat::CrcSize + SizeInt(size_t(cabinet_.commitId_) + (isDump ? 0 : 1));
  ForEachRecord(isDump, [&](uint64_t key, const Record& record) { size += SizeRecord(key, record); });
  return withHeader ? GetHeaderSize() + SizeInt(size) + size : size;
}

bool Cabinet::Writer::Commit(bool isDump) {
  if (!isDump && cabinet_.dirty_.empty()) return false;
  auto size = GetCommitSize(isDump, false);
  if (position_ + SizeInt(size) + size > buffer_->size()) throw std::runtime_error("Buffer size over");

  WriteInt(size);
  auto start = position_;
  position_ += LogFormat::CrcSize;
  if (!isDump) cabinet_.commitId_++;
  WriteInt(size_t(cabinet_.commitId_));
  ForEachRecord(isDump, [&](uint64_t key, Record& record) { WriteRecord(key, record, isDump); });

  if (position_ - start != size)
    throw std::runtime_error(fmt::format("Write size inconsist, expedt {} buf {}", size, position_ - start));
  WriteFixedInt(start, Crc32::Calc(*buffer_, start + LogFormat::CrcSize, size - LogFormat::CrcSize));
  return true;
}

size_t Cabinet::Writer::SizeInt(size_t value) {
  if (value > LogFormat::MaxVarint) throw std::out_of_range("too long");
  return 1 + size_t(std::ranges::count_if(LogFormat::VarintSteps, [&](uint32_t step) { return value >= step; }));
}

size_t Cabinet::Writer::SizeRecord(uint64_t key, const Record& record) {
  auto keySize = size_t(CabinetKey::GetByteLength(key));
  auto length = record.Data.Length();
  return 1 + keySize + (record.IsDeleted ? 1 : SizeInt(length + 1) + length);
}

void Cabinet::Writer::WriteFixedInt(size_t position, uint32_t value) {
  for (size_t i = 0; i < 4; i++) (*buffer_)[position + i] = uint8_t(value >> (8 * i));
}

void Cabinet::Writer::WriteInt(size_t value) {
  for (auto size = SizeInt(value); size > 0; size--, value >>= 7)
    (*buffer_)[position_++] = uint8_t(size > 1 ? value | 0x80 : value);
}

void Cabinet::Writer::WriteBytes(std::span<const uint8_t> bytes) {
  std::ranges::copy(bytes, buffer_->begin() + ptrdiff_t(position_));
  position_ += bytes.size();
}

void Cabinet::Writer::WriteRecord(uint64_t key, Record& record, bool isDump) {
  auto keyBytes = CabinetKey(key).AsBytes();
  WriteInt(keyBytes.size() + 1);
  WriteBytes(keyBytes);
  if (record.IsDeleted) return WriteInt(0);
  WriteInt(record.Data.Length() + 1);
  WriteBytes(record.Data.View());
  if (isDump) record.Data = {buffer_, position_ - record.Data.Length(), record.Data.Length(), true};
}

}  // namespace Kas::QuillonCabinet
