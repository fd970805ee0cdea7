#pragma once

#include <thread>

#include "engine/async/ConcurrentQueue.h"
#include "save/cabinet/FileStorage.h"
#include "save/cloud/HttpNetworkAdaptor.h"

namespace Kas::QuillonCabinet {

/// Keeps a save server up to date, on a thread of its own. After a failure it rests until Reconnect, which uploads
/// whatever the server lacks.
class CloudSyncWorker {
 public:
  using AdaptorRef = std::shared_ptr<CloudSync::INetworkAdaptor>;

  /// Logs in at once, and listens to what the storage writes. The storage has to outlive it.
  CloudSyncWorker(std::string url, std::string accountFile, Cabinet::FileStorage& storage,
                  AdaptorRef adaptor = std::make_shared<HttpNetworkAdaptor>());
  ~CloudSyncWorker();  // cancels what is under way

  /// Uploads all commits since the last call.
  void Sync();
  /// Does nothing unless something has failed.
  void Reconnect();
  CloudSync::StatusType GetStatus() const { return sync_.GetStatus(); }

 private:
  void Enqueue(std::function<void()> action);
  void EnqueueUpload(std::function<void()> action);
  void Work();
  void Rest(const std::exception& error);
  void Start(const ByteArray& log);
  void RebuildIfWished();

  const std::string accountFile_;
  Cabinet::FileStorage& storage_;
  const AdaptorRef adaptor_;
  Bytes commits_;                                 // not yet handed to the thread
  ConcurrentQueue<std::function<void()>> queue_;  // an empty one ends the thread
  std::atomic<bool> isEnding_ = false, isResting_ = false;
  std::string lastFailure_;  // of the thread
  CloudSync sync_;           // used by the thread only, apart from its flags
  std::thread thread_;
};

}  // namespace Kas::QuillonCabinet
