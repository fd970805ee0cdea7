#include "engine/net/WebWorker.h"

namespace Kas {

WebWorker& WebWorker::Get() {
  static WebWorker worker;
  return worker;
}

WebWorker::WebWorker() : multi_(curl_multi_init()), thread_([this] { Run(); }) {}

WebWorker::~WebWorker() {
  isEnding_ = true;
  Wake();
  thread_.join();
  for (auto& transfer : running_) curl_multi_remove_handle(multi_, transfer->Easy);
  curl_multi_cleanup(multi_);
}

void WebWorker::Add(std::shared_ptr<WebTransfer> transfer) {
  {
    std::lock_guard lock(lock_);
    new_.push_back(std::move(transfer));
  }
  Wake();
}

void WebWorker::Run() {
  while (!isEnding_) {
    StartNew();
    UpdateRunning();
    int count = 0;
    curl_multi_perform(multi_, &count);
    while (auto* message = curl_multi_info_read(multi_, &count)) {
      WebTransfer* transfer = nullptr;
      curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
      transfer->End(message->data.result);
    }
    curl_multi_poll(multi_, nullptr, 0, running_.empty() ? 60'000 : 200, nullptr);
  }
}

void WebWorker::StartNew() {
  std::lock_guard lock(lock_);
  for (auto& transfer : new_) {
    curl_multi_add_handle(multi_, transfer->Easy);
    running_.push_back(std::move(transfer));
  }
  new_.clear();
}

/// Drops transfers that have ended or were aborted, and resumes those whose receiver has caught up.
void WebWorker::UpdateRunning() {
  std::erase_if(running_, [this](const std::shared_ptr<WebTransfer>& transfer) {
    std::unique_lock lock(transfer->Lock);
    if (transfer->HasEnded || transfer->IsAborted) {
      lock.unlock();
      curl_multi_remove_handle(multi_, transfer->Easy);
      return true;
    }
    bool canResume = transfer->IsPaused && transfer->Arrived.empty();
    lock.unlock();
    if (canResume) curl_easy_pause(transfer->Easy, CURLPAUSE_CONT);  // calls OnBody at once, with what was held back
    return false;
  });
}

}  // namespace Kas
