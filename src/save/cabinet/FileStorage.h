#pragma once

#include <functional>
#include <system_error>

#include "save/cabinet/NativeFileSystem.h"
#include "save/cabinet/Writer.h"

namespace Kas::QuillonCabinet {

/// Keeps the log in a file. Each commit is appended; when the file has grown far beyond its contents, it is rewritten
/// as one chunk, and the former one kept as ".prev".
///
/// Whatever call fails or is the last one before a power cut, the next opening finds every commit that was reported as
/// written. Nothing is written over damaged bytes before they were kept as ".bad".
class Cabinet::FileStorage : public Cabinet::IStorage {
 public:
  FileStorage(std::string path, size_t bufferSize, size_t minSize, float factor, bool flushOnCommit,
              NativeFileSystem& files = NativeFileSystem::Get());

  /// Never fails because of what the disk holds or refuses; see GetOpenError.
  void Connect(Cabinet& cabinet) override;
  void Commit() override;
  void Rebuild();
  /// Reads the log as it is now, later and on any thread, whatever happens to the file meanwhile.
  std::function<ByteArray()> OpenLog() const;
  void Dispose();  // later commits fail

  /// Why this run can read the log but not write it: another copy has it open (device_or_resource_busy), or the
  /// folder is closed to us. Every commit fails with this error.
  const std::optional<std::system_error>& GetOpenError() const { return openError_; }
  const std::string& Path() const { return path_; }
  std::string PrevFilePath() const { return path_ + ".prev"; }

  /// The chunk's bytes are gone after the call; the rebuilt log's stay as they are.
  std::function<void(int commitId, std::span<const uint8_t> chunk)> OnCommit;
  std::function<void(int commitId, const ByteArray& log, const std::string& previousFile)> OnRebuild;
  bool EnableRebuild = true;

 private:
  void Lock();
  void ReadLogs();
  size_t ReadLog(const ByteArray& log);
  ByteArray Load(const std::string& path);

  void CheckState() const;
  void PrepareWriting();
  void Mend();
  void KeepDamaged();
  void KeepPrevious();
  ByteArray MakeLog();
  void Replace(const ByteArray& log, bool keepsPrevious);

  std::string path_;
  size_t minSize_;
  size_t rebuildThreshold_;
  float factor_;
  bool flushOnCommit_;
  NativeFileSystem& files_;

  Cabinet* cabinet_ = nullptr;
  ByteArray buffer_;
  std::optional<Writer> writer_;
  std::unique_ptr<NativeFileSystem::File> lock_;
  std::unique_ptr<NativeFileSystem::File> file_;
  std::optional<std::system_error> openError_;
  size_t length_ = 0;            // of the log, up to its last good chunk
  bool isSound_ = false;         // the file holds the log and nothing behind it
  bool isDamaged_ = false;       // it holds bytes that we can't read, and of which there is no copy yet
  bool needsReplacing_ = false;  // it can't be mended by cutting it
  bool isFolderFlushed_ = true;
  bool isDisposed_ = false;
};

}  // namespace Kas::QuillonCabinet
