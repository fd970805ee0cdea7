#include "engine/net/WebTransfer.h"

#include <cstdlib>

#include "engine/Text.h"

namespace Kas {

static constexpr size_t MaxBuffered = 4 << 20;
static constexpr double MinSpeed = 1024;  // bytes a second

static CURL* MakeHandle() {
  static const CURLcode start = curl_global_init(CURL_GLOBAL_DEFAULT);
  auto* handle = start == CURLE_OK ? curl_easy_init() : nullptr;
  if (!handle) throw std::runtime_error("libcurl can't start");
  return handle;
}

WebTransfer::WebTransfer() : Easy(MakeHandle()) {}

WebTransfer::~WebTransfer() {
  curl_easy_cleanup(Easy);
  curl_slist_free_all(requestHeaders_);
}

void WebTransfer::Prepare(const WebRequest& request) {
  bool isGet = request.Method == "GET";
  bool isSecure = request.Url.starts_with("https:");
  curl_easy_setopt(Easy, CURLOPT_PRIVATE, this);
  curl_easy_setopt(Easy, CURLOPT_URL, request.Url.c_str());
  curl_easy_setopt(Easy, CURLOPT_PROTOCOLS_STR, "http,https");
  curl_easy_setopt(Easy, CURLOPT_USERAGENT, "KasPlayer");
  curl_easy_setopt(Easy, CURLOPT_NOSIGNAL, 1L);
  curl_easy_setopt(Easy, CURLOPT_QUICK_EXIT, 1L);  // an aborted request doesn't wait for the DNS look-up
  curl_easy_setopt(Easy, CURLOPT_ERRORBUFFER, errorText_);
  auto makeTimeout = [](double seconds, double bytes) {
    return Timeout{curl_off_t(bytes), std::chrono::duration<double>(seconds), Clock::now()};
  };
  stallTimeout_ = makeTimeout(request.StallSeconds, 1);
  speedTimeout_ = makeTimeout(request.SlowSeconds, request.SlowSeconds * MinSpeed);
  curl_easy_setopt(Easy, CURLOPT_TIMEOUT_MS, long(request.TotalSeconds * 1000));
  // Only GET follows redirects: posted data and the session's headers must reach no other server than the named one.
  curl_easy_setopt(Easy, CURLOPT_FOLLOWLOCATION, isGet ? 1L : 0L);
  curl_easy_setopt(Easy, CURLOPT_MAXREDIRS, 5L);
  curl_easy_setopt(Easy, CURLOPT_REDIR_PROTOCOLS_STR, isSecure ? "https" : "http,https");

  for (auto& [name, value] : request.Headers)
    requestHeaders_ = curl_slist_append(requestHeaders_, (name + ": " + value).c_str());
  if (!isGet) {
    body_ = request.Body;
    requestHeaders_ = curl_slist_append(requestHeaders_, "Expect:");  // don't wait for "100 Continue"
    curl_easy_setopt(Easy, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(body_.size()));
    curl_easy_setopt(Easy, CURLOPT_POSTFIELDS, body_.data());
    curl_easy_setopt(Easy, CURLOPT_CUSTOMREQUEST, request.Method.c_str());
  }
  curl_easy_setopt(Easy, CURLOPT_HTTPHEADER, requestHeaders_);

  curl_easy_setopt(Easy, CURLOPT_HEADERFUNCTION, OnHeader);
  curl_easy_setopt(Easy, CURLOPT_HEADERDATA, this);
  curl_easy_setopt(Easy, CURLOPT_WRITEFUNCTION, OnBody);
  curl_easy_setopt(Easy, CURLOPT_WRITEDATA, this);
  curl_easy_setopt(Easy, CURLOPT_NOPROGRESS, 0L);
  curl_easy_setopt(Easy, CURLOPT_XFERINFOFUNCTION, OnProgress);
  curl_easy_setopt(Easy, CURLOPT_XFERINFODATA, this);
}

size_t WebTransfer::OnHeader(char* text, size_t size, size_t count, void* self) {
  auto& transfer = *static_cast<WebTransfer*>(self);
  std::string_view line(text, size * count);
  std::lock_guard lock(transfer.Lock);
  if (line.starts_with("HTTP/")) {
    transfer.StatusLine = Trim(line);
    transfer.Headers.clear();
  } else if (auto colon = line.find(':'); colon != line.npos) {
    transfer.Headers.emplace_back(Trim(line.substr(0, colon)), Trim(line.substr(colon + 1)));
  }
  return line.size();
}

size_t WebTransfer::OnBody(char* bytes, size_t size, size_t count, void* self) {
  auto& transfer = *static_cast<WebTransfer*>(self);
  {
    std::lock_guard lock(transfer.Lock);
    transfer.HasHeaders = true;
    transfer.IsPaused = transfer.Arrived.size() >= MaxBuffered;
    if (transfer.IsPaused) return CURL_WRITEFUNC_PAUSE;
    transfer.Arrived.append(bytes, size * count);
  }
  if (transfer.OnArrived) transfer.OnArrived();
  return size * count;
}

/// Called about once a second even when nothing comes. A result other than 0 ends the transfer.
int WebTransfer::OnProgress(void* self, curl_off_t, curl_off_t received, curl_off_t, curl_off_t sent) {
  auto& transfer = *static_cast<WebTransfer*>(self);
  std::lock_guard lock(transfer.Lock);
  bool isStalled = transfer.stallTimeout_.IsOver(received + sent, transfer.IsPaused);
  bool isSlow = transfer.speedTimeout_.IsOver(received + sent, transfer.IsPaused);
  if (isSlow) transfer.NetworkError = "the server is too slow";
  if (isStalled) transfer.NetworkError = "the server doesn't answer";
  return isStalled || isSlow || transfer.IsAborted;
}

bool WebTransfer::Timeout::IsOver(curl_off_t transferred, bool isPaused) {
  auto now = Clock::now();
  if (std::abs(transferred - BytesAtStart) >= Bytes || isPaused) {  // after a redirection, libcurl counts from 0 again
    Start = now;
    BytesAtStart = transferred;
  }
  return now - Start > Time;
}

void WebTransfer::End(CURLcode result) {
  std::lock_guard lock(Lock);
  if (result != CURLE_OK && NetworkError.empty())
    NetworkError = errorText_[0] ? errorText_ : curl_easy_strerror(result);
  HasHeaders |= !StatusLine.empty();
  HasEnded = true;
}

}  // namespace Kas
