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

/// An HTTP request and its response. Set the public members, then call Send on the main thread, or SendAndWait on a
/// worker thread. Certificates are always checked.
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
  double StallSeconds = 10;  // it fails after this time without a single byte
  double SlowSeconds = 60;   // it fails after this time at less than 1 KiB a second
  double TotalSeconds = 0;   // for the whole exchange; 0 sets no limit
  /// Called when status and headers are there. Like OnData it may abort the request, but not destroy it.
  std::function<void()> OnHeaders;
  /// Receives the response piece by piece; GetData then stays empty. If it returns false, the request ends with an
  /// error.
  std::function<bool(std::string_view chunk)> OnData;

  /// Sends the request without waiting for the response. Deliver then calls the callbacks and stores the results, on
  /// the main thread.
  void Send();
  /// Blocks until the response is there or the request has failed.
  void SendAndWait();
  void Abort();  // call it on the main thread, or on any thread while SendAndWait blocks

  bool IsDone() const { return isDone_; }
  int GetStatus() const { return status_; }                 // 0 before there is a response
  std::string_view GetHeader(std::string_view name) const;  // empty when it is missing
  const std::string& GetData() const { return data_; }
  /// Returns what went wrong, or none after a success. An error status counts as an error.
  const std::optional<std::string>& GetError() const { return error_; }
  bool IsHttpError() const { return error_ && isHttpError_; }
  bool IsNetworkError() const { return error_ && !isHttpError_; }

  /// Whether nobody else can read or change what goes to this address and back: it is encrypted, or stays on this
  /// machine.
  static bool IsSafe(std::string_view url);
  /// Returns the server that an address really leads to, or an empty string if it isn't an address.
  static std::string GetHost(const std::string& url);
  /// Hands over what has arrived for all requests; called once a frame.
  static void Deliver();

 private:
  void Receive();
  void ReceiveChunk(std::string_view chunk);
  void Finish(std::optional<std::string> error);

  std::shared_ptr<WebTransfer> transfer_;
  HeaderList responseHeaders_;
  std::string statusLine_, data_;
  std::optional<std::string> error_;
  int status_ = 0;
  bool isSent_ = false;  // by Send, not SendAndWait, so that Deliver handles it
  bool isDone_ = false, isHttpError_ = false;
};

}  // namespace Kas
