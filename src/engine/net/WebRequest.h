#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Kas {

struct WebTransfer;

/// One HTTP exchange. Set the public members, then call Send on the main thread, or SendAndWait on a worker thread.
/// Certificates are always checked.
class WebRequest {
 public:
  using HeaderList = std::vector<std::pair<std::string, std::string>>;

  explicit WebRequest(std::string url);
  ~WebRequest();  // aborts
  WebRequest(const WebRequest&) = delete;

  const std::string Url;
  std::string Method = "GET";
  HeaderList Headers;
  std::string Body;          // of a POST
  double StallSeconds = 10;  // without a single byte, then it fails
  double SlowSeconds = 60;   // in which less than 1 KiB a second comes or goes, then it fails as well
  double TotalSeconds = 0;   // for the whole exchange; 0 sets no limit
  /// Called when status and headers are there. Like OnData it may abort the request, but not destroy it.
  std::function<void()> OnHeaders;
  /// Takes the answer piece by piece in place of GetData. False ends the request.
  std::function<bool(std::string_view chunk)> OnData;

  /// Works beside the main thread. The answer arrives in Deliver.
  void Send();
  /// Blocks until the answer is there or the request has failed.
  void SendAndWait();
  void Abort();  // for SendAndWait from any thread

  bool IsDone() const { return isDone_; }
  int GetStatus() const { return status_; }                 // 0 before there is an answer
  std::string_view GetHeader(std::string_view name) const;  // empty when it is missing
  const std::string& GetData() const { return data_; }
  /// None when all went well. An answer with an error status isn't well.
  const std::optional<std::string>& GetError() const { return error_; }
  bool IsHttpError() const { return error_ && isHttpError_; }
  bool IsNetworkError() const { return error_ && !isHttpError_; }

  /// Whether nobody else can read or change what goes to this address and back: it is encrypted, or stays on this
  /// machine.
  static bool IsSafe(std::string_view url);
  /// The server that an address really leads to; empty when it is no address.
  static std::string GetHost(const std::string& url);
  /// Hands over what has arrived for all requests; called once a frame.
  static void Deliver();

 private:
  void Take();
  void TakeChunk(std::string_view chunk);
  void Finish(std::optional<std::string> error);

  std::shared_ptr<WebTransfer> transfer_;
  HeaderList answerHeaders_;
  std::string statusLine_, data_;
  std::optional<std::string> error_;
  int status_ = 0;
  bool isSent_ = false;  // for Deliver
  bool isDone_ = false, isHttpError_ = false;
};

}  // namespace Kas
