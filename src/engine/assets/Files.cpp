#include "engine/assets/Files.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <unistd.h>

#include <cstring>
#include <fstream>

#include "engine/assets/PackFileSystem.h"

namespace Kas {

HeldFile::HeldFile(const std::filesystem::path& file) : handle_(open(file.c_str(), O_RDONLY | O_CLOEXEC)) {
  if (handle_ < 0) throw std::runtime_error(fmt::format("'{}' can't be read: {}", file.string(), std::strerror(errno)));
  path_ = fmt::format("/proc/self/fd/{}", handle_);
}

HeldFile::~HeldFile() { close(handle_); }

std::string FileRange::Read() const {
  std::string bytes(Size, '\0');
  std::ifstream stream(GetPath(), std::ios::binary);
  stream.seekg(std::streamoff(Offset));
  if (!stream.read(bytes.data(), std::streamsize(Size)))
    throw std::runtime_error(
        fmt::format("'{}' can't be read: {}", File.string(),
                    stream.is_open() ? "it is too short, or the disk is faulty" : std::strerror(errno)));
  return bytes;
}

void Files::Mount(Source source) { sources.push_back(std::move(source)); }

void Files::MountFolder(std::filesystem::path folder) {
  Mount([folder = std::move(folder)](std::string_view path) -> std::optional<FileRange> {
    auto file = folder / path;
    std::error_code error;
    auto size = std::filesystem::file_size(file, error);
    if (error || !std::filesystem::is_regular_file(file, error)) return std::nullopt;
    return FileRange{file, 0, size};
  });
}

void Files::MountPack(const std::filesystem::path& file) {
  try {
    Mount([pack = std::make_shared<PackFileSystem>(file)](std::string_view path) { return pack->GetRange(path); });
  } catch (const std::exception& error) {
    throw std::runtime_error(DescribeError(error, file.string()));
  }
}

void Files::Clear() { sources.clear(); }

Files::ScopedFile::ScopedFile(std::string path, FileRange range) {
  Mount([path = std::move(path), range = std::move(range)](std::string_view wanted) {
    return wanted == path ? std::optional(range) : std::nullopt;
  });
}

std::optional<FileRange> Files::Find(std::string_view path) {
  for (auto source = sources.rbegin(); source != sources.rend(); ++source)
    if (auto range = (*source)(path)) return range;
  return std::nullopt;
}

FileRange Files::Get(std::string_view path) {
  if (auto range = Find(path)) return *range;
  throw std::runtime_error(fmt::format("{}: there is no such file", path));
}

std::string Files::Read(std::string_view path) { return Get(path).Read(); }

std::string ReadFile(const std::filesystem::path& file) {
  return FileRange{file, 0, std::filesystem::file_size(file)}.Read();
}

void ReplaceFile(const std::filesystem::path& file, std::string_view bytes) {
  auto part = file;
  part += ".part";
  if (file.has_parent_path()) std::filesystem::create_directories(file.parent_path());
  std::ofstream stream(part, std::ios::binary);
  stream.write(bytes.data(), std::streamsize(bytes.size()));
  stream.close();
  if (!stream) throw std::runtime_error(fmt::format("'{}' can't be written: {}", file.string(), std::strerror(errno)));
  std::filesystem::rename(part, file);
}

std::string DescribeError(const std::exception& error, const std::string& file) {
  std::string text = error.what();
  return text.find(file) == text.npos ? file + ": " + text : text;
}

}  // namespace Kas
