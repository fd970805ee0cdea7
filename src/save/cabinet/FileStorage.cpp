#include "save/cabinet/FileStorage.h"

#include <algorithm>

#include "save/cabinet/Errors.h"
#include "save/cabinet/Logger.h"
#include "save/cabinet/Reader.h"

namespace Kas::QuillonCabinet {

/// For what may fail without harm, since it is made good before the next commit.
template <class Call>
static void Try(const char* what, Call call) {
  try {
    call();
  } catch (const std::system_error& error) {
    Logger::Log("Can't {}: {}", what, error.what());
  }
}

Cabinet::FileStorage::FileStorage(std::string path, size_t bufferSize, size_t minSize, float factor, bool flushOnCommit,
                                  NativeFileSystem& files)
    : path_(std::move(path)),
      minSize_(minSize),
      rebuildThreshold_(minSize),
      factor_(factor),
      flushOnCommit_(flushOnCommit),
      files_(files),
      buffer_(std::make_shared<Bytes>(bufferSize)) {}

void Cabinet::FileStorage::Connect(Cabinet& cabinet) {
  if (cabinet_) throw InvalidOperation("Cabinet already connected");
  cabinet_ = &cabinet;
  writer_.emplace(cabinet, buffer_);
  try {
    Lock();
  } catch (const std::system_error& error) {
    openError_ = error;
  }
  try {
    ReadLogs();
  } catch (const std::system_error& error) {
    openError_ = error;
  }
  if (auto& info = cabinet.recoveryInfo_) Logger::Log("Damaged after commit {}: {}", info->CommitId, info->Message);
  if (openError_) Logger::Log("Read-only: {}", openError_->what());
  else Try("open", [this] { PrepareWriting(); });
}

void Cabinet::FileStorage::Lock() {
  lock_ = files_.Open(path_ + ".lock", NativeFileSystem::Mode::Write);
  if (!lock_->TryLock()) throw std::system_error(std::make_error_code(std::errc::device_or_resource_busy), path_);
}

void Cabinet::FileStorage::ReadLogs() {
  auto log = Load(path_);
  length_ = ReadLog(log);
  auto rest = std::span(*log).subspan(length_);
  isDamaged_ = std::ranges::any_of(rest, [](uint8_t byte) { return byte != 0; });  // zeros are only padding
  needsReplacing_ = length_ == 0;
  isSound_ = !needsReplacing_ && rest.empty();
  if (length_ > Writer::GetHeaderSize()) return;

  auto previous = Load(PrevFilePath());
  if (ReadLog(previous) <= Writer::GetHeaderSize()) return;
  cabinet_->recoveryInfo_ = {cabinet_->commitId_, "Previous file read", 0};
  needsReplacing_ = true;
  isSound_ = false;
}

/// Reads what can be read, and returns where that ends; 0 without a header.
size_t Cabinet::FileStorage::ReadLog(const ByteArray& log) {
  if (log->empty()) return 0;
  Reader reader(cabinet_, log);
  if (log->size() < Writer::GetHeaderSize() || !reader.ReadHeader()) {
    cabinet_->recoveryInfo_ = {0, "Invalid file header", 0};
    return 0;
  }
  if (auto info = reader.ReadWithRecovery(false)) cabinet_->recoveryInfo_ = info;
  return std::max(reader.GetLastSucceededPosition(), Writer::GetHeaderSize());
}

ByteArray Cabinet::FileStorage::Load(const std::string& path) {
  try {
    return std::make_shared<Bytes>(files_.ReadAll(path));
  } catch (const std::system_error& error) {
    if (error.code() != std::errc::no_such_file_or_directory) throw;  // it is there: nothing may take its place
    return std::make_shared<Bytes>();
  }
}

void Cabinet::FileStorage::Commit() {
  CheckState();
  PrepareWriting();
  auto size = writer_->GetCommitSize(false, true);
  if (size > buffer_->size()) buffer_->resize(size);
  writer_->Reset();
  auto formerId = cabinet_->commitId_;
  if (!writer_->Commit()) return;

  auto chunk = std::span<const uint8_t>(*buffer_).first(writer_->Position());
  try {
    file_->Write(length_, chunk);
    if (flushOnCommit_) file_->Flush();
  } catch (const std::system_error&) {
    cabinet_->commitId_ = formerId;
    isSound_ = false;
    Try("take back a commit", [this] { Mend(); });
    throw;
  }
  length_ += chunk.size();
  if (OnCommit) OnCommit(cabinet_->commitId_, chunk);
  if (EnableRebuild && length_ > rebuildThreshold_) Try("rebuild", [this] { Rebuild(); });
}

void Cabinet::FileStorage::Rebuild() {
  CheckState();
  PrepareWriting();
  auto log = MakeLog();
  Replace(log, true);
  rebuildThreshold_ = std::max(minSize_, size_t(factor_ * float(log->size())));
  if (OnRebuild) OnRebuild(cabinet_->commitId_, log, PrevFilePath());
}

std::function<ByteArray()> Cabinet::FileStorage::OpenLog() const {
  std::shared_ptr file = files_.Open(path_, NativeFileSystem::Mode::Read);
  return [file, length = length_] {
    auto log = std::make_shared<Bytes>(file->ReadAll());
    log->resize(std::min(log->size(), length));  // what came later isn't whole perhaps
    return log;
  };
}

void Cabinet::FileStorage::Dispose() {
  isDisposed_ = true;
  file_.reset();
  lock_.reset();
}

void Cabinet::FileStorage::CheckState() const {
  if (!cabinet_) throw InvalidOperation("No cabinet connected");
  if (isDisposed_) throw InvalidOperation("FileStorage already disposed");
}

/// Whatever failed earlier is made good before anything new is written.
void Cabinet::FileStorage::PrepareWriting() {
  if (openError_) throw std::system_error(*openError_);
  if (!file_ && !needsReplacing_) file_ = files_.Open(path_, NativeFileSystem::Mode::Write);
  if (!isSound_) Mend();
  if (!isFolderFlushed_) files_.FlushFolder(path_);
  isFolderFlushed_ = true;
}

void Cabinet::FileStorage::Mend() {
  if (isDamaged_) KeepDamaged();
  if (!needsReplacing_) {
    try {
      file_->Truncate(length_);
      file_->Flush();
      isSound_ = true;
      return;
    } catch (const std::system_error& error) {
      Logger::Log("Can't cut the log: {}", error.what());
      needsReplacing_ = true;
    }
  }
  Replace(MakeLog(), false);
}

void Cabinet::FileStorage::KeepDamaged() {
  auto copy = files_.GetFreeName(path_ + ".bad");
  files_.WriteWhole(copy, files_.ReadAll(path_));
  Logger::Log("Damaged log kept as {}", copy);
  isDamaged_ = false;
}

void Cabinet::FileStorage::KeepPrevious() {
  files_.Delete(PrevFilePath());
  try {
    files_.Link(path_, PrevFilePath());
  } catch (const std::system_error&) {  // some file systems have no links
    files_.WriteWhole(PrevFilePath(), files_.ReadAll(path_));
  }
}

/// The whole log as it is now: a header and, unless nothing was ever stored, one chunk.
ByteArray Cabinet::FileStorage::MakeLog() {
  auto isNew = cabinet_->commitId_ == 0 && cabinet_->records_.empty();
  auto size = isNew ? Writer::GetHeaderSize() : writer_->GetDumpSize(true);
  auto log = std::make_shared<Bytes>(size);
  Writer writer(*cabinet_, log);
  writer.WriteHeader();
  if (!isNew) writer.Dump();
  return log;
}

void Cabinet::FileStorage::Replace(const ByteArray& log, bool keepsPrevious) {
  file_ = files_.Replace(path_, *log, [&] {
    if (keepsPrevious) KeepPrevious();
  });
  length_ = log->size();
  isSound_ = true;
  needsReplacing_ = false;
  isFolderFlushed_ = false;
  files_.FlushFolder(path_);
  isFolderFlushed_ = true;
}

}  // namespace Kas::QuillonCabinet
