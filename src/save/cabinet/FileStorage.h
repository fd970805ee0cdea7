#pragma once

#include <functional>
#include <system_error>

#include "engine/assets/NativeFileSystem.h"
#include "save/cabinet/Writer.h"

namespace Kas::QuillonCabinet {

/// Keeps the log in a file. Each commit is appended; when the file has grown far beyond its contents, or the disk runs
/// full, it is rewritten as one chunk. The previous file stays as ".prev" if there is room.
///
/// Whichever call fails, or is cut off by a power failure, the next start finds every commit that was reported as
/// written. Of a damaged log, only the damaged pieces are lost. If another program changes the file while it is in use,
/// it is rewritten from memory. Damaged files are kept as ".bad" and changed ones as ".foreign", the newest three of
/// each; the older ones have numbers.
class Cabinet::FileStorage : public Cabinet::IStorage {
 public:
  FileStorage(std::string path, size_t bufferSize, size_t minSize, float factor, bool flushOnCommit,
              NativeFileSystem& files = NativeFileSystem::Get());

  /// Doesn't throw if the file can't be read or written; see GetOpenError.
  void Connect(Cabinet& cabinet) override;
  void Commit() override;
  void Rebuild();
  /// Returns a function that reads the log as it is now, later and on any thread, whatever happens to the file
  /// meanwhile. Throws if the file can't be repaired.
  std::function<ByteArray()> OpenLog();
  void Dispose();  // later commits fail

  /// Returns why the log can't be written, if it can't: another copy of the game has it open (device_or_resource_busy),
  /// or it couldn't be read. Each commit tries again, and fails with this error.
  const std::optional<std::system_error>& GetOpenError() const { return openError_; }
  /// Call this regularly between commits. Once another copy of the game that had the log open has ended, it reads what
  /// that copy wrote; if the folder was replaced, it locks the new one.
  void RenewLock();
  const std::string& Path() const { return path_; }
  std::string PrevFilePath() const { return path_ + ".prev"; }

  /// The chunk is valid only during the call; the rebuilt log never changes.
  std::function<void(int commitId, std::span<const uint8_t> chunk)> OnCommit;
  std::function<void(int commitId, const ByteArray& log, const std::string& previousFile)> OnRebuild;
  enum class Finding { Damaged, Foreign };  // records were lost; another program changed the file, which was repaired
  std::function<void(Finding)> OnFinding;
  bool EnableRebuild = true;

 private:
  void Lock();
  void ReadLogs();
  void ReadLog(const ByteArray& log);
  ByteArray Load(const std::string& path);

  void CheckState() const;
  void PrepareWriting();
  void LookForChanges();
  void Repair();
  void Append();
  void CommitCompacted();
  bool IsDiskSpaceLow() const;
  void BackUp(const std::string& name);
  void RotateBackups(const std::string& suffix);
  ByteArray MakeLog();
  void Replace(const ByteArray& log, const std::function<void()>& beforeMove);
  void FlushFolder();

  std::string path_;
  size_t minSize_;
  size_t rebuildThreshold_;
  float factor_;
  bool flushOnCommit_;
  NativeFileSystem& files_;

  Cabinet* cabinet_ = nullptr;
  ByteArray buffer_;
  std::optional<Writer> writer_;
  std::shared_ptr<NativeFileSystem::FolderLock> lock_;
  std::unique_ptr<NativeFileSystem::File> file_;
  std::optional<std::system_error> openError_;
  size_t length_ = 0;            // length of the log, up to its last good chunk
  bool isIntact_ = false;        // the file contains the log and nothing after it
  bool needsReplacing_ = false;  // truncating can't repair the file
  std::string backupSuffix_;     // the suffix under which the file is kept when it is replaced; empty: it isn't kept
  bool isFolderFlushed_ = true;
  bool isDisposed_ = false;
};

}  // namespace Kas::QuillonCabinet
