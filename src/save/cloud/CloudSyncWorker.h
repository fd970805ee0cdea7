#pragma once

#include <thread>

#include "engine/async/ConcurrentQueue.h"
#include "save/cabinet/FileStorage.h"
#include "save/cloud/HttpNetworkAdaptor.h"

namespace Kas::QuillonCabinet {

/// Keeps a save server up to date, on a thread of its own. After a failure, it does nothing until Reconnect is called,
/// which uploads whatever the server lacks.
class CloudSyncWorker {
 public:
  using AdaptorRef = std::shared_ptr<CloudSync::INetworkAdaptor>;

  /// Logs in at once, and follows what the storage writes. The storage has to outlive the worker.
  CloudSyncWorker(std::string url, std::string accountFile, Cabinet::FileStorage& storage,
                  AdaptorRef adaptor = std::make_shared<HttpNetworkAdaptor>());
  ~CloudSyncWorker();  // cancels a running request

  /// Uploads all commits since the last call.
  void Sync();
  /// Logs in again after a failure; otherwise does nothing.
  void Reconnect();
  CloudSync::StatusType GetStatus() const { return sync_.GetStatus(); }

 private:
  void Enqueue(std::function<void()> action);
  void EnqueueUpload(std::function<void()> action);
  void Work();
  void StopAfterFailure(const std::exception& error);
  void Start(const ByteArray& log);
  void RebuildIfNeeded();

  const std::string accountFile_;
  Cabinet::FileStorage& storage_;
  const AdaptorRef adaptor_;
  Bytes commits_;                                 // not yet handed to the thread
  ConcurrentQueue<std::function<void()>> queue_;  // an empty one ends the thread
  std::atomic<bool> isEnding_ = false, hasStopped_ = false;
  std::string lastFailure_;  // the last logged error; used by the thread only
  CloudSync sync_;           // used by the thread only, apart from its flags
  std::thread thread_;
};

}  // namespace Kas::QuillonCabinet
