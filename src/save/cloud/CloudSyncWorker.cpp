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
  sync_.UserName = Platform::Now().GetDescription();
  Enqueue([this, readLog = storage_.OpenLog()] { Start(readLog()); });
  thread_ = std::thread([this] { Work(); });  // first: when it fails, no hook may stay behind
  storage_.OnCommit = [this](int, std::span<const uint8_t> chunk) {
    commits_.insert(commits_.end(), chunk.begin(), chunk.end());
  };
  storage_.OnRebuild = [this](int, const ByteArray& log, const std::string&) {
    commits_.clear();  // the new log has them all
    sync_.WishesDump = false;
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
  RebuildIfWished();
  if (commits_.empty()) return;  // two devices with one account would end each other's session by turns
  EnqueueUpload([this, commits = std::exchange(commits_, {})] { sync_.Sync(commits); });
}

void CloudSyncWorker::Reconnect() {
  if (!isResting_) return;
  try {
    auto readLog = storage_.OpenLog();
    commits_.clear();  // the log has them all
    isResting_ = false;
    Enqueue([this, readLog] { Start(readLog()); });
  } catch (const std::exception& error) {
    Logger::Log("The log can't be read for the server: {}", error.what());
  }
}

void CloudSyncWorker::RebuildIfWished() {
  if (!sync_.WishesDump) return;
  try {
    storage_.Rebuild();
  } catch (const std::exception& error) {
    Logger::Log("No dump for the server: {}", error.what());
  }
}

void CloudSyncWorker::Enqueue(std::function<void()> action) { queue_.Enqueue(std::move(action)); }

/// What was meant to follow a failed upload is left to the next login.
void CloudSyncWorker::EnqueueUpload(std::function<void()> action) {
  Enqueue([this, action = std::move(action)] {
    if (sync_.GetStatus() == CloudSync::StatusType::Synchronized) action();
  });
}

void CloudSyncWorker::Work() {
  while (auto action = queue_.Dequeue()) try {
      action();
    } catch (const std::exception& error) {
      Rest(error);
    }
}

void CloudSyncWorker::Rest(const std::exception& error) {
  sync_.StopSync();
  isResting_ = true;
  if (isEnding_ || lastFailure_ == error.what()) return;  // without a network it's the same each time
  lastFailure_ = error.what();
  Kas::Log::Exception(error);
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
