#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <system_error>
#include <vector>

namespace Kas {

/// The few file operations that the player's own files need; each throws std::system_error when it fails. Tests put one
/// in its place that fails on purpose, or stops as at a power cut.
class NativeFileSystem {
 public:
  /// Tells whether a path still leads to the file that was opened there. All 0 for a missing file.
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
    virtual void Flush() = 0;  // down to the device
  };
  /// Keeps other programs from locking a folder, until it or the process goes.
  class FolderLock {
   public:
    virtual ~FolderLock() = default;
    virtual bool IsInPlace() = 0;  // false once the folder is gone, or another one has its name
  };
  enum class Mode { Read, Write, New };  // Write creates a missing file; New empties an existing one

  virtual ~NativeFileSystem() = default;
  virtual bool Exists(const std::string& path) = 0;
  virtual Identity GetIdentity(const std::string& path) = 0;
  virtual std::unique_ptr<File> Open(const std::string& path, Mode mode) = 0;
  /// Writes behind all that is in the file, also when another program does so at the same time. Returns it open.
  virtual std::unique_ptr<File> Append(const std::string& path, std::span<const uint8_t> bytes) = 0;
  virtual void Delete(const std::string& path) = 0;                       // no error when it is missing
  virtual void Move(const std::string& from, const std::string& to) = 0;  // replaces in one step
  virtual void Link(const std::string& from, const std::string& to) = 0;
  virtual void FlushFolder(const std::string& path) = 0;  // the one that holds the file
  /// Locks the folder that holds the file. None when somebody else has done so.
  virtual std::shared_ptr<FolderLock> TryLockFolder(const std::string& path) = 0;
  virtual uint64_t GetFreeSpace(const std::string& path) = 0;  // on the disk that holds the file

  std::vector<uint8_t> ReadAll(const std::string& path) { return Open(path, Mode::Read)->ReadAll(); }
  /// The name itself, or with the first number behind it that isn't taken.
  std::string GetFreeName(const std::string& path);
  /// Puts the file in its place whole, or not at all, and leaves nothing else behind. Returns it open. Until its folder
  /// is flushed, a power cut may bring the older file back.
  std::unique_ptr<File> Replace(const std::string& path, std::span<const uint8_t> bytes,
                                const std::function<void()>& beforeMove);
  /// The same, flushed.
  void WriteWhole(const std::string& path, std::span<const uint8_t> bytes);

  static bool IsFull(const std::error_code& error);
  static NativeFileSystem& Get();
};

}  // namespace Kas
