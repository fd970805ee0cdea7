#include "save/cabinet/FileStorage.h"

#include <algorithm>
#include <utility>

#include "save/cabinet/Errors.h"
#include "save/cabinet/Logger.h"
#include "save/cabinet/Reader.h"

namespace Kas::QuillonCabinet {

static constexpr int MaxBackups = 3;
static constexpr size_t Margin = 64 << 10;  // the most that a file takes on a disk beyond its contents

/// Runs a call that may fail without harm, since the next commit makes up for it.
template <class Call>
static void Try(const char* action, Call call) {
  try {
    call();
  } catch (const std::system_error& error) {
    Logger::Log("Can't {}: {}", action, error.what());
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
  if (openError_) Logger::Log("Saves can't be written: {}", openError_->what());
  else Try("open", [this] { PrepareWriting(); });
}

/// Locks the folder, since the file itself is replaced now and then. If somebody replaces the folder, we still hold the
/// old one's lock, while another copy of the game may lock the new one.
void Cabinet::FileStorage::Lock() {
  lock_.reset();  // our own lock would stop us if this is still the same folder
  lock_ = files_.TryLockFolder(path_);
  if (lock_) return;
  file_.reset();  // it is the other copy's now
  openError_.emplace(std::make_error_code(std::errc::device_or_resource_busy), path_);
  throw *openError_;
}

/// Takes over what the files hold. Changes that weren't committed yet stay on top.
void Cabinet::FileStorage::ReadLogs() {
  auto log = Load(path_);
  auto previous = Reader::HasIntactStart(log) ? nullptr : Load(PrevFilePath());
  std::vector<std::pair<uint64_t, Record>> changes;
  for (auto key : cabinet_->dirty_) changes.emplace_back(key, cabinet_->records_.at(key));
  cabinet_->ClearAllRecords();
  cabinet_->recoveryInfo_.reset();
  backupSuffix_.clear();

  if (previous) ReadLog(previous);
  auto hasPrevious = cabinet_->commitId_ != 0;
  ReadLog(log);
  if (hasPrevious) cabinet_->recoveryInfo_ = {cabinet_->commitId_, "Previous file read", 0};

  for (auto& [key, record] : changes) {
    cabinet_->SetDirty(key);
    cabinet_->records_.insert_or_assign(key, record);
  }
  auto& info = cabinet_->recoveryInfo_;
  if (!info) return;
  Logger::Log("{} is missing, or damaged after byte {}: {}", path_, info->LastValidCommitPosition, info->Message);
  needsReplacing_ = true;
  if (!log->empty()) backupSuffix_ = ".bad";
  if (lock_ && OnFinding) OnFinding(Finding::Damaged);  // without the lock, another copy may just be writing a commit
}

/// Reads what can be read, and notes where the next commit has to go.
void Cabinet::FileStorage::ReadLog(const ByteArray& log) {
  Reader reader(cabinet_, log);
  auto hasHeader = log->size() >= Writer::GetHeaderSize() && reader.ReadHeader();
  auto info = reader.ReadWithRecovery(false);
  if (!hasHeader && !log->empty()) info = {cabinet_->commitId_, "Invalid file header", 0};
  if (info) cabinet_->recoveryInfo_ = info;
  length_ = std::max(reader.GetLastSucceededPosition(), Writer::GetHeaderSize());
  needsReplacing_ = log->empty();
  isIntact_ = length_ == log->size();
}

ByteArray Cabinet::FileStorage::Load(const std::string& path) {
  try {
    return std::make_shared<Bytes>(files_.ReadAll(path));
  } catch (const std::system_error& error) {
    if (error.code() != std::errc::no_such_file_or_directory) throw;  // the file exists, so it mustn't be replaced
    return std::make_shared<Bytes>();
  }
}

void Cabinet::FileStorage::Commit() {
  CheckState();
  if (cabinet_->dirty_.empty()) return;
  try {
    PrepareWriting();
    Append();
  } catch (const std::system_error& error) {
    if (openError_ || !NativeFileSystem::IsDiskFull(error.code())) throw;
    Logger::Log("The disk is full, so the log is compacted: {}", error.what());
    CommitCompacted();
    return;
  }
  if (EnableRebuild)
    Try("rebuild", [this] {
      if (length_ > rebuildThreshold_ || IsDiskSpaceLow()) Rebuild();
    });
}

void Cabinet::FileStorage::RenewLock() {
  CheckState();
  try {
    if (lock_ && lock_->IsValid()) return;
    Lock();
    if (openError_) PrepareWriting();
  } catch (const std::system_error&) {
    // the next commit tries again, and reports why it can't write
  }
}

/// Whether the disk has just enough space for a rebuilt log now, and may soon have too little.
bool Cabinet::FileStorage::IsDiskSpaceLow() const {
  auto needed = writer_->GetDumpSize(true) + Margin;
  if (length_ < 2 * needed) return false;
  auto free = files_.GetFreeSpace(path_);
  return free >= needed && free < 2 * needed;
}

void Cabinet::FileStorage::Append() {
  auto size = writer_->GetCommitSize(false, true);
  if (size > buffer_->size()) buffer_->resize(size);
  writer_->Reset();
  auto previousId = cabinet_->commitId_;
  writer_->Commit();

  auto chunk = std::span<const uint8_t>(*buffer_).first(writer_->Position());
  try {
    file_->Write(length_, chunk);
    if (flushOnCommit_) file_->Flush();
  } catch (const std::system_error&) {
    cabinet_->commitId_ = previousId;
    isIntact_ = false;
    Try("take back a commit", [this] { Repair(); });
    throw;
  }
  length_ += chunk.size();
  if (OnCommit) OnCommit(cabinet_->commitId_, chunk);
}

/// Writes the changes as part of a new log, in the space that deleting the previous file frees.
void Cabinet::FileStorage::CommitCompacted() {
  if (!needsReplacing_) files_.Delete(PrevFilePath());  // a damaged log may still need it
  cabinet_->commitId_++;
  auto log = MakeLog();
  try {
    Replace(log, {});
  } catch (const std::system_error&) {
    cabinet_->commitId_--;
    throw;
  }
  FlushFolder();
  if (OnRebuild) OnRebuild(cabinet_->commitId_, log, PrevFilePath());
}

void Cabinet::FileStorage::Rebuild() {
  CheckState();
  PrepareWriting();
  auto keepsPrevious = !IsDiskSpaceLow();
  auto log = MakeLog();
  Replace(log, [&] {
    files_.Delete(PrevFilePath());
    if (keepsPrevious) BackUp(PrevFilePath());
  });
  FlushFolder();
  rebuildThreshold_ = std::max(minSize_, size_t(factor_ * float(log->size())));
  if (OnRebuild) OnRebuild(cabinet_->commitId_, log, PrevFilePath());
}

std::function<ByteArray()> Cabinet::FileStorage::OpenLog() {
  CheckState();
  PrepareWriting();
  std::shared_ptr file = files_.Open(path_, NativeFileSystem::Mode::Read);
  return [file, length = length_] {
    auto log = std::make_shared<Bytes>(file->ReadAll());
    log->resize(std::min(log->size(), length));  // later commits may still be incomplete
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

/// Repairs what failed earlier, before anything new is written.
void Cabinet::FileStorage::PrepareWriting() {
  if (!lock_ || !lock_->IsValid()) Lock();
  if (openError_) {
    ReadLogs();  // another copy of the game may have saved since
    openError_.reset();
  }
  if (!file_ && !needsReplacing_) file_ = files_.Open(path_, NativeFileSystem::Mode::Write);
  if (file_) LookForChanges();
  if (!isIntact_ || needsReplacing_) Repair();
  FlushFolder();
}

/// Looks for changes by others: a program that copies files, or a player who restores one, ignores our lock.
void Cabinet::FileStorage::LookForChanges() {
  auto current = files_.GetIdentity(path_);
  auto isOurs = current.IsSameFile(file_->GetIdentity()) && current.Length >= length_;
  if (isOurs && (!isIntact_ || current.Length == length_)) return;
  Logger::Log("{} was changed by another program", path_);
  if (current.Node != 0) backupSuffix_ = ".foreign";
  if (!std::exchange(needsReplacing_, true) && OnFinding) OnFinding(Finding::Foreign);
}

void Cabinet::FileStorage::Repair() {
  if (!needsReplacing_) {
    try {
      file_->Truncate(length_);
      file_->Flush();
      isIntact_ = true;
      return;
    } catch (const std::system_error& error) {
      Logger::Log("Can't truncate the log: {}", error.what());
      needsReplacing_ = true;
    }
  }
  Replace(MakeLog(), {});
}

/// Keeps the current log under another name, too.
void Cabinet::FileStorage::BackUp(const std::string& name) {
  try {
    files_.Link(path_, name);
  } catch (const std::system_error&) {  // some file systems have no links
    files_.WriteAtomically(name, files_.ReadAll(path_));
  }
}

/// Backs up the current log under this suffix. Older backups move up by one number; at most MaxBackups are kept.
void Cabinet::FileStorage::RotateBackups(const std::string& suffix) {
  auto getName = [&](int number) { return path_ + suffix + (number > 1 ? std::to_string(number) : ""); };
  int number = 1;
  while (number < MaxBackups && files_.Exists(getName(number))) number++;
  for (; number > 1; number--) files_.Move(getName(number - 1), getName(number));
  BackUp(getName(1));
}

/// Returns the whole log as it is now: a header and, unless nothing was ever stored, one chunk.
ByteArray Cabinet::FileStorage::MakeLog() {
  auto isNew = cabinet_->commitId_ == 0 && cabinet_->records_.empty();
  auto size = isNew ? Writer::GetHeaderSize() : writer_->GetDumpSize(true);
  auto log = std::make_shared<Bytes>(size);
  Writer writer(*cabinet_, log);
  writer.WriteHeader();
  if (!isNew) writer.Dump();
  return log;
}

/// Call FlushFolder afterwards, before the next commit counts as written.
void Cabinet::FileStorage::Replace(const ByteArray& log, const std::function<void()>& beforeMove) {
  file_ = files_.Replace(path_, *log, [&] {
    if (!backupSuffix_.empty()) RotateBackups(backupSuffix_);
    backupSuffix_.clear();
    if (beforeMove) beforeMove();
  });
  length_ = log->size();
  isIntact_ = true;
  needsReplacing_ = false;
  isFolderFlushed_ = false;
}

void Cabinet::FileStorage::FlushFolder() {
  if (!isFolderFlushed_) files_.FlushFolder(path_);
  isFolderFlushed_ = true;
}

}  // namespace Kas::QuillonCabinet
