#include "engine/net/WebRequest.h"

#include <algorithm>

#include "engine/Text.h"
#include "engine/net/WebWorker.h"
#include "engine/scene/Scene.h"

namespace Kas {

static constexpr size_t MaxData = 256 << 20;  // bytes of a response that are kept in memory, at most
static std::vector<WebRequest*> running;      // only the main thread uses it
static const bool isAdded = Scene::AddCallback(Phase::Input, [](double) { WebRequest::Deliver(); });

WebRequest::WebRequest(std::string url) : Url(std::move(url)), transfer_(std::make_shared<WebTransfer>()) {}

WebRequest::~WebRequest() {
  transfer_->IsAborted = true;
  if (isSent_) std::replace(running.begin(), running.end(), this, static_cast<WebRequest*>(nullptr));
}

void WebRequest::Send() {
  isSent_ = true;
  transfer_->Prepare(*this);
  running.push_back(this);
  WebWorker::Get().Add(transfer_);
}

void WebRequest::SendAndWait() {
  transfer_->OnArrived = [this] { Receive(); };
  transfer_->Prepare(*this);
  transfer_->End(curl_easy_perform(transfer_->Easy));
  Receive();
}

void WebRequest::Abort() {
  transfer_->IsAborted = true;
  if (!isSent_) return;  // SendAndWait ends it on its own thread
  WebWorker::Get().Wake();
  if (!isDone_) Finish("aborted");
}

std::string_view WebRequest::GetHeader(std::string_view name) const {
  for (auto& [key, value] : responseHeaders_)
    if (IsSameWord(key, name)) return value;
  return {};
}

void WebRequest::Deliver() {
  for (size_t i = 0; i < running.size(); ++i)
    if (running[i]) running[i]->Receive();
  std::erase_if(running, [](WebRequest* request) { return !request || request->isDone_; });
}

void WebRequest::Receive() {
  if (isDone_) return;
  std::string arrived, networkError;
  bool hasNewHeaders = false, hasEnded = false;
  {
    std::lock_guard lock(transfer_->Lock);
    hasNewHeaders = transfer_->HasHeaders && status_ == 0;
    if (hasNewHeaders) {
      responseHeaders_ = transfer_->Headers;
      statusLine_ = transfer_->StatusLine;
      status_ = std::atoi(statusLine_.c_str() + std::min(statusLine_.find(' '), statusLine_.size()));
    }
    arrived.swap(transfer_->Arrived);
    hasEnded = transfer_->HasEnded;
    networkError = transfer_->NetworkError;
    if (transfer_->IsPaused) WebWorker::Get().Wake();
  }
  try {
    if (hasNewHeaders && OnHeaders) OnHeaders();
    if (!arrived.empty() && !isDone_) ReceiveChunk(arrived);
  } catch (const std::exception& error) {
    transfer_->IsAborted = true;
    networkError = error.what();
    hasEnded = true;
  }
  if (!hasEnded || isDone_) return;
  if (networkError.empty()) Finish({});
  else Finish(networkError);
}

void WebRequest::ReceiveChunk(std::string_view chunk) {
  if (OnData ? OnData(chunk) : data_.size() + chunk.size() <= MaxData) {
    if (!OnData) data_ += chunk;
    return;
  }
  transfer_->IsAborted = true;
  if (!isDone_) Finish(OnData ? "the answer is longer than expected" : "the answer is too long");
}

void WebRequest::Finish(std::optional<std::string> error) {
  isDone_ = true;
  isHttpError_ = status_ != 0 && (status_ < 200 || status_ > 299);
  error_ = isHttpError_ ? statusLine_ : std::move(error);
}

bool WebRequest::IsSafe(std::string_view url) {
  if (url.starts_with("https://")) return true;
  for (std::string_view localhost : {"http://127.0.0.1", "http://localhost", "http://[::1]"}) {
    if (!url.starts_with(localhost)) continue;
    auto rest = url.substr(localhost.size());
    if (rest.starts_with(':')) rest.remove_prefix(std::min(rest.find_first_not_of("0123456789", 1), rest.size()));
    return rest.empty() || rest.starts_with('/');
  }
  return false;
}

/// Lets libcurl read the address, since libcurl will also open it: an address can be written so that other code takes
/// it for that of a different server.
std::string WebRequest::GetHost(const std::string& url) {
  std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parts(curl_url(), curl_url_cleanup);
  char* host = nullptr;
  bool isAddress = curl_url_set(parts.get(), CURLUPART_URL, url.c_str(), 0) == CURLUE_OK &&
                   curl_url_get(parts.get(), CURLUPART_HOST, &host, 0) == CURLUE_OK;
  std::string text = isAddress ? host : "";
  curl_free(host);
  return text;
}

}  // namespace Kas
