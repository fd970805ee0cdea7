#include "save/cloud/CloudSyncWorker.h"

#include "engine/platform/Platform.h"
#include "save/cabinet/Logger.h"

namespace Kas::QuillonCabinet {

CloudSyncWorker::CloudSyncWorker(std::string url, std::string accountFile, Cabinet::FileStorage& storage,
                                 AdaptorRef adaptor)
    : accountFile_(std::move(accountFile)),
      storage_(storage),
      adaptor_(std::move(adaptor)),
      sync_(std::move(url), CloudCabinetAccount::LoadOrCreate(accountFile_), adaptor_) {
  sync_.UserName = Platform::Get().GetDescription();
  Enqueue([this, readLog = storage_.OpenLog()] { Start(readLog()); });
  thread_ = std::thread([this] { Work(); });  // before the hooks, which mustn't stay if this throws
  storage_.OnCommit = [this](int, std::span<const uint8_t> chunk) {
    commits_.insert(commits_.end(), chunk.begin(), chunk.end());
  };
  storage_.OnRebuild = [this](int, const ByteArray& log, const std::string&) {
    commits_.clear();  // the new log has them all
    sync_.NeedsDump = false;
    EnqueueUpload([this, log] { sync_.SyncDump(log); });
  };
}

CloudSyncWorker::~CloudSyncWorker() {
  storage_.OnCommit = {};
  storage_.OnRebuild = {};
  isEnding_ = true;
  adaptor_->Cancel();
  queue_.Enqueue({});
  thread_.join();
}

void CloudSyncWorker::Sync() {
  RebuildIfNeeded();
  if (commits_.empty()) return;  // else idle devices with one account would keep ending each other's session
  EnqueueUpload([this, commits = std::exchange(commits_, {})] { sync_.Sync(commits); });
}

void CloudSyncWorker::Reconnect() {
  if (!hasStopped_) return;
  try {
    auto readLog = storage_.OpenLog();
    commits_.clear();  // the log has them all
    hasStopped_ = false;
    Enqueue([this, readLog] { Start(readLog()); });
  } catch (const std::exception& error) {
    Logger::Log("The log can't be read for the server: {}", error.what());
  }
}

void CloudSyncWorker::RebuildIfNeeded() {
  if (!sync_.NeedsDump) return;
  try {
    storage_.Rebuild();
  } catch (const std::exception& error) {
    Logger::Log("The log can't be compacted for the server: {}", error.what());
  }
}

void CloudSyncWorker::Enqueue(std::function<void()> action) { queue_.Enqueue(std::move(action)); }

/// Uploads that follow a failed one are skipped; the next login catches up.
void CloudSyncWorker::EnqueueUpload(std::function<void()> action) {
  Enqueue([this, action = std::move(action)] {
    if (sync_.GetStatus() == CloudSync::StatusType::Synchronized) action();
  });
}

void CloudSyncWorker::Work() {
  while (auto action = queue_.Dequeue()) try {
      action();
    } catch (const std::exception& error) {
      StopAfterFailure(error);
    }
}

void CloudSyncWorker::StopAfterFailure(const std::exception& error) {
  sync_.StopSync();
  hasStopped_ = true;
  if (isEnding_ || lastFailure_ == error.what()) return;  // without a network, each try fails alike
  lastFailure_ = error.what();
  Kas::Log::Error("[CloudSync] saves can't be copied to the server: {}", error.what());
}

void CloudSyncWorker::Start(const ByteArray& log) {
  try {
    sync_.StartSync(log);
  } catch (const CloudSync::IdIsTaken& error) {
    Logger::Log("{}: a new one is made", error.what());
    sync_.Account = CloudCabinetAccount::Create(accountFile_);
    sync_.StartSync(log);
  }
  lastFailure_.clear();
}

}  // namespace Kas::QuillonCabinet
