#include "engine/assets/PackWriter.h"

#include <fmt/format.h>

#include <limits>

#include "engine/assets/Files.h"
#include "engine/assets/Hash128.h"
#include "engine/assets/PackFormat.h"

namespace Kas {
namespace {

void AppendInt(std::string& bytes, uint64_t value) {
  for (int shift = 0; shift < 32; shift += 8) bytes += char(value >> shift);
}

void AppendHash(std::string& bytes, const Hash128& hash) {
  for (uint64_t half : {hash.High, hash.Low})
    for (int shift = 56; shift >= 0; shift -= 8) bytes += char(half >> shift);
}

}  // namespace

void PackWriter::Add(std::string name, std::string content) {
  if (name.size() > PackFormat::MaxNameLength)
    throw std::invalid_argument(fmt::format("'{}' is too long a name for a pack", name));
  if (!names_.insert(name).second) throw std::invalid_argument(fmt::format("The pack has '{}' twice", name));
  entries_.push_back({std::move(name), std::move(content)});
}

std::string PackWriter::GetBytes() const {
  uint64_t size = PackFormat::HeaderSize;
  for (auto& entry : entries_) size += PackFormat::EntrySize + entry.Name.size();
  uint64_t position = size;
  for (auto& entry : entries_) size += entry.Content.size();
  if (size > uint64_t(std::numeric_limits<int32_t>::max())) throw std::length_error("A pack holds at most 2 GiB");

  std::string bytes(PackFormat::Magic);
  bytes.reserve(size);
  bytes += char(PackFormat::Version);
  AppendInt(bytes, 0);
  AppendInt(bytes, entries_.size());
  for (auto& [name, content] : entries_) {
    bytes += char(name.size());
    bytes += name;
    AppendInt(bytes, position);
    AppendInt(bytes, content.size());
    AppendHash(bytes, Md5(content));
    position += content.size();
  }
  for (auto& entry : entries_) bytes += entry.Content;
  return bytes;
}

void PackWriter::Write(const std::filesystem::path& file) const { ReplaceFile(file, GetBytes()); }

}  // namespace Kas
