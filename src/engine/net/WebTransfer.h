#pragma once

#include <curl/curl.h>

#include <atomic>
#include <chrono>
#include <functional>
#include <mutex>
#include <string>

#include "engine/net/WebRequest.h"

namespace Kas {

/// The part of a web request that the worker thread touches. It lives until both sides have let go of it.
struct WebTransfer {
  WebTransfer();
  ~WebTransfer();
  WebTransfer(const WebTransfer&) = delete;

  /// Sets the handle up as the request asks.
  void Prepare(const WebRequest& request);
  /// Called when libcurl has finished.
  void End(CURLcode result);

  CURL* const Easy;
  std::atomic<bool> IsAborted = false;
  std::function<void()> OnArrived;  // for a request that waits: takes each piece at once

  std::mutex Lock;  // for everything below
  std::string StatusLine;
  WebRequest::HeaderList Headers;
  std::string Arrived;      // and not yet taken
  bool HasHeaders = false;  // those of the final answer, no longer of a redirection
  bool IsPaused = false;    // the receiver is slower than the network
  bool HasEnded = false;
  std::string NetworkError;  // empty when there was none

 private:
  static size_t OnHeader(char* text, size_t size, size_t count, void* self);
  static size_t OnBody(char* bytes, size_t size, size_t count, void* self);
  static int OnProgress(void* self, curl_off_t, curl_off_t, curl_off_t, curl_off_t);

  using Clock = std::chrono::steady_clock;
  /// Fails when fewer than a number of bytes have moved within some seconds.
  struct Patience {
    curl_off_t Bytes = 0;
    std::chrono::duration<double> Time{};
    Clock::time_point Start{};
    curl_off_t AtStart = 0;
    bool IsOver(curl_off_t moved, bool isPaused);
  };
  Patience stall_, slowness_;
  std::string body_;
  curl_slist* requestHeaders_ = nullptr;
  char errorText_[CURL_ERROR_SIZE] = {};
};

}  // namespace Kas
