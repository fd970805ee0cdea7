#pragma once

#include <memory>
#include <thread>
#include <vector>

#include "engine/net/WebTransfer.h"

namespace Kas {

/// The thread that runs all requests made with WebRequest::Send.
class WebWorker {
 public:
  static WebWorker& Get();
  void Add(std::shared_ptr<WebTransfer> transfer);
  /// Makes the thread check at once which transfers it has to begin, drop or resume.
  void Wake() { curl_multi_wakeup(multi_); }

 private:
  WebWorker();
  ~WebWorker();
  void Run();
  void StartNew();
  void UpdateRunning();

  CURLM* const multi_;
  std::atomic<bool> isEnding_ = false;
  std::mutex lock_;
  std::vector<std::shared_ptr<WebTransfer>> new_;  // guarded by the lock
  std::vector<std::shared_ptr<WebTransfer>> running_;
  std::thread thread_;
};

}  // namespace Kas
