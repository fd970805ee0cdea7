#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <system_error>
#include <vector>

namespace Kas {

/// The few file operations that saves and settings need; each throws std::system_error when it fails. Tests replace
/// them with others that fail on purpose, or stop as in a power failure.
class NativeFileSystem {
 public:
  /// Identifies a file, to check whether its path has been given to another one since. All 0 if there is no file.
  struct Identity {
    uint64_t Device = 0, Node = 0;
    size_t Length = 0;
    bool IsSameFile(const Identity& other) const { return Device == other.Device && Node == other.Node; }
  };
  class File {
   public:
    virtual ~File() = default;
    virtual Identity GetIdentity() = 0;
    virtual std::vector<uint8_t> ReadAll() = 0;
    virtual void Write(size_t position, std::span<const uint8_t> bytes) = 0;
    virtual void Truncate(size_t length) = 0;
    virtual void Flush() = 0;  // returns once the device has stored everything
  };
  /// Keeps other programs from locking a folder, as long as this object and the process exist.
  class FolderLock {
   public:
    virtual ~FolderLock() = default;
    virtual bool IsValid() = 0;  // false once the folder is gone, or another one has its name
  };
  enum class Mode { Read, Write, Truncate };  // Write creates a missing file; Truncate empties an existing one

  virtual ~NativeFileSystem() = default;
  virtual bool Exists(const std::string& path) = 0;
  virtual Identity GetIdentity(const std::string& path) = 0;
  virtual std::unique_ptr<File> Open(const std::string& path, Mode mode) = 0;
  /// Writes at the end of the file, even if another program does so at the same time. Returns the open file.
  virtual std::unique_ptr<File> Append(const std::string& path, std::span<const uint8_t> bytes) = 0;
  virtual void Delete(const std::string& path) = 0;                       // no error when it is missing
  virtual void Move(const std::string& from, const std::string& to) = 0;  // replaces in one step
  virtual void Link(const std::string& from, const std::string& to) = 0;
  virtual void FlushFolder(const std::string& path) = 0;  // the folder that holds the file
  /// Locks the folder that holds the file. None if another program has locked it.
  virtual std::shared_ptr<FolderLock> TryLockFolder(const std::string& path) = 0;
  virtual uint64_t GetFreeSpace(const std::string& path) = 0;  // on the disk that holds the file

  std::vector<uint8_t> ReadAll(const std::string& path) { return Open(path, Mode::Read)->ReadAll(); }
  /// Returns the path itself if nothing has that name, otherwise the path with the first free number after it.
  std::string GetFreeName(const std::string& path);
  /// Replaces the file completely or not at all, and leaves nothing else behind. Calls `beforeMove` when the new file
  /// is complete but the old one still in place. Returns the open file. Until its folder is flushed, a power failure
  /// may bring the older file back.
  std::unique_ptr<File> Replace(const std::string& path, std::span<const uint8_t> bytes,
                                const std::function<void()>& beforeMove);
  /// Replaces the file in the same way, and flushes its folder.
  void WriteAtomically(const std::string& path, std::span<const uint8_t> bytes);

  static bool IsDiskFull(const std::error_code& error);
  static NativeFileSystem& Get();
};

}  // namespace Kas
