#include "engine/assets/NativeFileSystem.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <filesystem>
#include <system_error>

namespace Kas {

namespace {

[[noreturn]] void Fail(const std::string& path) { throw std::system_error(errno, std::generic_category(), path); }

NativeFileSystem::Identity MakeIdentity(const struct stat& status) {
  return {status.st_dev, status.st_ino, size_t(status.st_size)};
}

std::string GetFolder(const std::string& path) {
  auto folder = std::filesystem::path(path).parent_path().string();
  return folder.empty() ? "." : folder;
}

class PosixFile : public NativeFileSystem::File {
 public:
  PosixFile(const std::string& path, int flags) : path_(path), handle_(open(path.c_str(), flags | O_CLOEXEC, 0600)) {
    if (handle_ < 0) Fail(path_);
  }
  ~PosixFile() override { close(handle_); }

  NativeFileSystem::Identity GetIdentity() override {
    struct stat status;
    Check(fstat(handle_, &status));
    return MakeIdentity(status);
  }

  std::vector<uint8_t> ReadAll() override {
    std::vector<uint8_t> bytes(GetIdentity().Length);
    for (size_t done = 0; done < bytes.size();) {
      auto count = pread(handle_, bytes.data() + done, bytes.size() - done, off_t(done));
      if (count < 0 && errno == EINTR) continue;
      if (count < 0) Fail(path_);
      if (count == 0) bytes.resize(done);
      done += size_t(count);
    }
    return bytes;
  }

  void Write(size_t position, std::span<const uint8_t> bytes) override {
    auto end = position + bytes.size();
    WriteAll(bytes, [&](auto& rest) { return pwrite(handle_, rest.data(), rest.size(), off_t(end - rest.size())); });
  }

  /// The file must have been opened with O_APPEND.
  void Append(std::span<const uint8_t> bytes) {
    WriteAll(bytes, [&](auto& rest) { return write(handle_, rest.data(), rest.size()); });
  }

  void Truncate(size_t length) override { Check(ftruncate(handle_, off_t(length))); }
  // Some file systems can neither flush folders nor lock them. That isn't an error: games can be saved there as well.
  void Flush() override {
    if (fdatasync(handle_) != 0 && errno != EINVAL && errno != ENOTSUP) Fail(path_);
  }
  bool TryLock() { return flock(handle_, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK; }
  void Unlock() { flock(handle_, LOCK_UN); }  // closing isn't enough if a child process of the core has the file, too

 private:
  void Check(int result) const {
    if (result != 0) Fail(path_);
  }

  template <class Call>
  void WriteAll(std::span<const uint8_t> rest, Call call) const {
    while (!rest.empty()) {
      auto count = call(rest);
      if (count < 0 && errno == EINTR) continue;
      if (count < 0) Fail(path_);
      rest = rest.subspan(size_t(count));
    }
  }

  std::string path_;
  int handle_;
};

class PosixFolderLock : public NativeFileSystem::FolderLock {
 public:
  explicit PosixFolderLock(const std::string& path) : path_(path), folder_(path, O_RDONLY | O_DIRECTORY) {}
  ~PosixFolderLock() override { folder_.Unlock(); }
  bool Try() { return folder_.TryLock(); }
  bool IsValid() override { return NativeFileSystem::Get().GetIdentity(path_).IsSameFile(folder_.GetIdentity()); }

 private:
  std::string path_;
  PosixFile folder_;
};

class PosixFileSystem : public NativeFileSystem {
 public:
  bool Exists(const std::string& path) override { return access(path.c_str(), F_OK) == 0; }

  Identity GetIdentity(const std::string& path) override {
    struct stat status;
    if (stat(path.c_str(), &status) == 0) return MakeIdentity(status);
    if (errno != ENOENT) Fail(path);
    return {};
  }

  std::unique_ptr<File> Open(const std::string& path, Mode mode) override {
    auto flags = mode == Mode::Read ? O_RDONLY : mode == Mode::Write ? O_RDWR | O_CREAT : O_RDWR | O_CREAT | O_TRUNC;
    return std::make_unique<PosixFile>(path, flags);
  }

  std::unique_ptr<File> Append(const std::string& path, std::span<const uint8_t> bytes) override {
    auto file = std::make_unique<PosixFile>(path, O_WRONLY | O_CREAT | O_APPEND);
    file->Append(bytes);
    return file;
  }

  void Delete(const std::string& path) override {
    if (unlink(path.c_str()) != 0 && errno != ENOENT) Fail(path);
  }

  void Move(const std::string& from, const std::string& to) override {
    if (rename(from.c_str(), to.c_str()) != 0) Fail(to);
  }

  void Link(const std::string& from, const std::string& to) override {
    if (link(from.c_str(), to.c_str()) != 0) Fail(to);
  }

  void FlushFolder(const std::string& path) override { PosixFile(GetFolder(path), O_RDONLY | O_DIRECTORY).Flush(); }

  std::shared_ptr<FolderLock> TryLockFolder(const std::string& path) override {
    auto lock = std::make_shared<PosixFolderLock>(GetFolder(path));
    return lock->Try() ? lock : nullptr;
  }

  uint64_t GetFreeSpace(const std::string& path) override { return std::filesystem::space(GetFolder(path)).available; }
};

}  // namespace

std::string NativeFileSystem::GetFreeName(const std::string& path) {
  auto name = path;
  for (int number = 2; Exists(name); number++) name = path + std::to_string(number);
  return name;
}

std::unique_ptr<NativeFileSystem::File> NativeFileSystem::Replace(const std::string& path,
                                                                  std::span<const uint8_t> bytes,
                                                                  const std::function<void()>& beforeMove) {
  auto temporary = path + ".tmp";
  auto file = Open(temporary, Mode::Truncate);
  try {
    file->Write(0, bytes);
    file->Flush();
    beforeMove();
    Move(temporary, path);
    return file;
  } catch (const std::system_error&) {
    try {
      Delete(temporary);  // the unfinished file may fill the disk
    } catch (const std::system_error&) {
      // the first error says more
    }
    throw;
  }
}

void NativeFileSystem::WriteAtomically(const std::string& path, std::span<const uint8_t> bytes) {
  Replace(path, bytes, [] {});
  FlushFolder(path);
}

bool NativeFileSystem::IsDiskFull(const std::error_code& error) {
  return error == std::errc::no_space_on_device || error.value() == EDQUOT;
}

NativeFileSystem& NativeFileSystem::Get() {
  static PosixFileSystem system;
  return system;
}

}  // namespace Kas
