#include "engine/assets/MappedFile.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <stdexcept>

namespace Kas {

MappedFile::MappedFile(const FileRange& file) {
  auto page = uint64_t(sysconf(_SC_PAGESIZE));
  auto start = file.Offset / page * page;
  auto offsetInPage = size_t(file.Offset - start), size = offsetInPage + size_t(file.Size);
  int handle = open(file.GetPath().c_str(), O_RDONLY | O_CLOEXEC);
  void* map = handle < 0 ? MAP_FAILED : mmap(nullptr, size, PROT_READ, MAP_PRIVATE, handle, off_t(start));
  if (handle >= 0) close(handle);
  if (map == MAP_FAILED) {
    auto* reason = handle >= 0 && size == 0 ? "it is empty" : std::strerror(errno);
    throw std::runtime_error("'" + file.File.string() + "' can't be read: " + reason);
  }
  start_ = map;
  size_ = size;
  bytes_ = {static_cast<const char*>(map) + offsetInPage, size_t(file.Size)};
}

MappedFile& MappedFile::operator=(MappedFile&& other) noexcept {
  std::swap(bytes_, other.bytes_);
  std::swap(start_, other.start_);
  std::swap(size_, other.size_);
  return *this;
}

MappedFile::~MappedFile() {
  if (start_) munmap(start_, size_);
}

void MappedFile::FreeMemory() const {
  if (start_) madvise(start_, size_, MADV_DONTNEED);
}

}  // namespace Kas
