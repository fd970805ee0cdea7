#pragma once

#include <curl/curl.h>

#include <atomic>
#include <chrono>
#include <functional>
#include <mutex>
#include <string>

#include "engine/net/WebRequest.h"

namespace Kas {

/// The part of a web request that the worker thread uses. It exists as long as the request or that thread needs it.
struct WebTransfer {
  WebTransfer();
  ~WebTransfer();
  WebTransfer(const WebTransfer&) = delete;

  /// Sets up the libcurl handle for a request.
  void Prepare(const WebRequest& request);
  /// Called when libcurl has finished.
  void End(CURLcode result);

  CURL* const Easy;
  std::atomic<bool> IsAborted = false;
  std::function<void()> OnArrived;  // called for each piece that arrives; only SendAndWait sets it

  std::mutex Lock;  // for everything below
  std::string StatusLine;
  WebRequest::HeaderList Headers;
  std::string Arrived;      // data that the request hasn't taken yet
  bool HasHeaders = false;  // Headers are those of the final response, no longer of a redirection
  bool IsPaused = false;    // because the receiver is slower than the network
  bool HasEnded = false;
  std::string NetworkError;  // empty when there was none

 private:
  static size_t OnHeader(char* text, size_t size, size_t count, void* self);
  static size_t OnBody(char* bytes, size_t size, size_t count, void* self);
  static int OnProgress(void* self, curl_off_t, curl_off_t, curl_off_t, curl_off_t);

  using Clock = std::chrono::steady_clock;
  /// A time-out. It is over when fewer than Bytes have been sent and received within Time.
  struct Timeout {
    curl_off_t Bytes = 0;
    std::chrono::duration<double> Time{};
    Clock::time_point Start{};
    curl_off_t BytesAtStart = 0;
    bool IsOver(curl_off_t transferred, bool isPaused);
  };
  Timeout stallTimeout_, speedTimeout_;
  std::string body_;
  curl_slist* requestHeaders_ = nullptr;
  char errorText_[CURL_ERROR_SIZE] = {};
};

}  // namespace Kas
