#include "engine/assets/PackFileSystem.h"

#include <fmt/format.h>

#include <bit>
#include <cstring>
#include <fstream>

#include "engine/assets/LimitedInputStream.h"
#include "engine/assets/MemoryStream.h"
#include "engine/assets/PackFormat.h"

namespace Kas {
namespace {

int32_t ReadInt(std::string_view bytes, size_t offset) {
  static_assert(std::endian::native == std::endian::little);
  int32_t value;
  memcpy(&value, bytes.data() + offset, sizeof value);
  return value;
}

}  // namespace

PackFileSystem::PackFileSystem(const std::filesystem::path& file) : pack_{file, 0, 0} {
  std::error_code error;
  if (!std::filesystem::is_regular_file(file, error)) throw FileNotFound::Of(file.string());
  pack_.Held = std::make_shared<HeldFile>(file);
  pack_.Size = std::filesystem::file_size(pack_.GetPath());
  ReadTable();
}

PackFileSystem::PackFileSystem(FileRange range) : pack_(std::move(range)) { ReadTable(); }

PackFileSystem PackFileSystem::FromMemory(std::string bytes) {
  PackFileSystem pack;
  pack.data_ = std::move(bytes);
  pack.pack_.Size = pack.data_.size();
  pack.ReadTable();
  return pack;
}

void PackFileSystem::ReadTable() {
  using namespace PackFormat;
  std::ifstream stream;
  if (!pack_.File.empty()) {
    stream.open(pack_.GetPath(), std::ios::binary);
    stream.seekg(std::streamoff(pack_.Offset));
    if (!stream) throw FileNotFound::Of(pack_.File.string());
  }
  // The table's length isn't known until all of it has been read, so it is loaded in growing pieces. Returns false if
  // the pack is too short.
  auto ensureLoaded = [&](size_t size) {
    if (size <= table_.size()) return true;
    if (size > pack_.Size) return false;
    size_t oldSize = table_.size(),
           newSize = size_t(std::min<uint64_t>(pack_.Size, std::max<size_t>({size, 2 * oldSize, 64 << 10})));
    if (pack_.File.empty()) {
      table_.assign(data_, 0, newSize);
      return true;
    }
    table_.resize(newSize);
    stream.read(table_.data() + oldSize, std::streamsize(newSize - oldSize));
    table_.resize(oldSize + size_t(stream.gcount()));
    return size <= table_.size();
  };

  if (!ensureLoaded(Magic.size()) || !table_.starts_with(Magic)) throw std::runtime_error("Invalid TP header");
  if (!ensureLoaded(HeaderSize)) throw std::runtime_error("Invalid file size");
  if (table_[2] != Version) throw std::runtime_error(fmt::format("Invalid version {}", uint8_t(table_[2])));
  int32_t count = ReadInt(table_, 7);
  if (count < 0) throw std::runtime_error(fmt::format("Invalid file count {}", count));
  if (uint64_t(count) * EntrySize > pack_.Size) throw std::runtime_error("Invalid file size");

  entries_.reserve(size_t(count));
  size_t offset = HeaderSize;
  for (int32_t i = 0; i < count; i++) {
    if (!ensureLoaded(offset + 1) || !ensureLoaded(offset + EntrySize + uint8_t(table_[offset])))
      throw std::runtime_error("Invalid file size");
    entries_.push_back(uint32_t(offset));
    offset += EntrySize + uint8_t(table_[offset]);
  }
  table_.resize(offset);
  table_.shrink_to_fit();
  Index();
}

void PackFileSystem::Index() {
  slots_.resize(std::bit_ceil(2 * entries_.size() + 1));
  for (uint32_t offset : entries_) {
    auto name = GetName(offset);
    auto hash = uint32_t(std::hash<std::string_view>()(name));
    size_t slot = hash & (slots_.size() - 1);
    for (; slots_[slot].EntryOffset; slot = (slot + 1) & (slots_.size() - 1))
      if (slots_[slot].Hash == hash && GetName(slots_[slot].EntryOffset) == name)
        throw std::invalid_argument(fmt::format("The pack has '{}' twice", name));
    slots_[slot] = {hash, offset};
  }
}

std::optional<PackFileSystem::Entry> PackFileSystem::Find(std::string_view path) const {
  auto hash = uint32_t(std::hash<std::string_view>()(path));
  for (size_t slot = hash & (slots_.size() - 1); slots_[slot].EntryOffset; slot = (slot + 1) & (slots_.size() - 1)) {
    auto [slotHash, offset] = slots_[slot];
    if (slotHash != hash || GetName(offset) != path) continue;
    size_t nameEnd = offset + 1 + path.size();
    return Entry{GetName(offset), ReadInt(table_, nameEnd), ReadInt(table_, nameEnd + 4),
                 std::string_view(table_).substr(nameEnd + 8, 16)};
  }
  return std::nullopt;
}

FileRange PackFileSystem::GetRange(const Entry& entry) const {
  if (entry.Position < 0 || entry.Size < 0 || uint64_t(entry.Position) + uint64_t(entry.Size) > pack_.Size)
    throw std::runtime_error(fmt::format("{}: '{}' lies outside the pack", pack_.File.string(), entry.Name));
  return {pack_.File, pack_.Offset + uint64_t(entry.Position), uint64_t(entry.Size), pack_.Held};
}

std::optional<FileRange> PackFileSystem::GetRange(std::string_view path) const {
  auto entry = Find(path);
  return entry ? std::optional(GetRange(*entry)) : std::nullopt;
}

std::vector<std::string> PackFileSystem::GetFiles() const {
  std::vector<std::string> files;
  files.reserve(entries_.size());
  for (auto offset : entries_) files.emplace_back(GetName(offset));
  return files;
}

std::optional<Game::FileInfo> PackFileSystem::GetFileInfo(std::string_view path) const {
  auto entry = Find(path);
  if (!entry) return std::nullopt;
  return Game::FileInfo{std::string(entry->Name),
                        Hash128::FromBytes(entry->Hash),
                        FileType::Packed,
                        pack_.File.string(),
                        int32_t(GetRange(*entry).Offset),
                        entry->Size,
                        pack_.Held};
}

std::unique_ptr<InputStream> PackFileSystem::OpenRead(std::string_view path) const {
  auto entry = Find(path);
  if (!entry) throw FileNotFound::Of(path);
  if (pack_.File.empty()) return std::make_unique<MemoryStream>(ReadAllBytes(path));
  return std::make_unique<LimitedInputStream>(GetRange(*entry));
}

std::string PackFileSystem::ReadAllBytes(std::string_view path) const {
  auto entry = Find(path);
  if (!entry) throw FileNotFound::Of(path);
  auto range = GetRange(*entry);
  return pack_.File.empty() ? data_.substr(size_t(range.Offset), size_t(range.Size)) : range.Read();
}

}  // namespace Kas
