#include "save/cloud/HttpNetworkAdaptor.h"

#include "engine/async/Finally.h"
#include "engine/scene/Class.h"

namespace Kas::QuillonCabinet {

static Registration<HttpNetworkAdaptor> registration("CloudSync");  // CloudSync.TimeoutMsec

static constexpr size_t MaxAnswer = 64 << 10;

std::string HttpNetworkAdaptor::Post(const std::string& url, std::string body, const std::string& sessionKey) {
  WebRequest request(url);
  request.Method = "POST";
  request.Headers = {{"Content-Type", "application/octet-stream"}};
  if (!sessionKey.empty()) request.Headers.emplace_back("X-Qc-Session-Key", sessionKey);
  request.Body = std::move(body);
  request.StallSeconds = TimeoutMsec / 1000.;
  std::string answer;
  request.OnData = [&](std::string_view part) {
    answer += part;
    return answer.size() <= MaxAnswer;
  };

  SetCurrent(&request);
  Finally forget([this] { SetCurrent(nullptr); });
  request.SendAndWait();
  if (request.GetError()) throw CloudSync::WebError(*request.GetError(), request.GetStatus());
  if (request.GetHeader("Content-Length").empty()) throw CloudSync::WebError("the response has no Content-Length");
  return answer;
}

void HttpNetworkAdaptor::SetCurrent(WebRequest* request) {
  std::lock_guard lock(lock_);
  if (request && isCancelled_) throw CloudSync::WebError("cancelled");
  current_ = request;
}

void HttpNetworkAdaptor::Cancel() {
  std::lock_guard lock(lock_);
  isCancelled_ = true;
  if (current_) current_->Abort();
}

}  // namespace Kas::QuillonCabinet
