#pragma once

#include <functional>
#include <system_error>

#include "engine/assets/NativeFileSystem.h"
#include "save/cabinet/Writer.h"

namespace Kas::QuillonCabinet {

/// Keeps the log in a file. Each commit is appended; when the file has grown far beyond its contents, or the disk runs
/// full, it is rewritten as one chunk. The former one stays as ".prev" where there is room.
///
/// Whatever call fails or is the last one before a power cut, the next opening finds every commit that was reported as
/// written. Of a damaged log only the damaged pieces are lost, and what somebody else does to the file undoes nothing.
/// The files that were found so stay as ".bad" and ".foreign", the newest three of each; the older ones have numbers.
class Cabinet::FileStorage : public Cabinet::IStorage {
 public:
  FileStorage(std::string path, size_t bufferSize, size_t minSize, float factor, bool flushOnCommit,
              NativeFileSystem& files = NativeFileSystem::Get());

  /// Never fails because of what the disk holds or refuses; see GetOpenError.
  void Connect(Cabinet& cabinet) override;
  void Commit() override;
  void Rebuild();
  /// Reads the log as it is now, later and on any thread, whatever happens to the file meanwhile. Throws when the file
  /// can't be made whole.
  std::function<ByteArray()> OpenLog();
  void Dispose();  // later commits fail

  /// Why the log can't be written: another copy of the game has it open (device_or_resource_busy), or it couldn't be
  /// read. Each commit tries again, and fails with this error.
  const std::optional<std::system_error>& GetOpenError() const { return openError_; }
  /// For now and then between commits: once another copy of the game that had the log open has ended, reads what it
  /// wrote; when the folder was replaced, locks the new one.
  void KeepLock();
  const std::string& Path() const { return path_; }
  std::string PrevFilePath() const { return path_ + ".prev"; }

  /// The chunk's bytes are gone after the call; the rebuilt log's stay as they are.
  std::function<void(int commitId, std::span<const uint8_t> chunk)> OnCommit;
  std::function<void(int commitId, const ByteArray& log, const std::string& previousFile)> OnRebuild;
  enum class Finding { Damaged, Foreign };  // records were lost; somebody else has changed the file, which was mended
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
  void Mend();
  void Append();
  void CommitShrunk();
  bool IsRoomShort() const;
  void Keep(const std::string& name);
  void KeepAmongNewest(const std::string& suffix);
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
  size_t length_ = 0;            // of the log, up to its last good chunk
  bool isSound_ = false;         // the file holds the log and nothing behind it
  bool needsReplacing_ = false;  // it can't be mended by cutting it
  std::string keepAs_;           // the suffix under which the file stays when it is replaced; empty when it needn't
  bool isFolderFlushed_ = true;
  bool isDisposed_ = false;
};

}  // namespace Kas::QuillonCabinet
