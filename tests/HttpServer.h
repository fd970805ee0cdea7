#pragma once

#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace Kas {

/// A small web server for one test, reachable from this machine only. It serves files, with ranges, and fails on
/// demand.
class HttpServer {
 public:
  struct Request {
    std::string Method, Path, Head, Body;
  };
  enum class Fault { None, Stall, BreakOff, Trickle };
  struct Answer {
    int Status = 200;  // 200 becomes 206 or 416 if a range is requested
    std::string Body = {};
    HttpServer::Fault Fault = HttpServer::Fault::None;  // happens after half the body, only the first time
    bool HasRanges = true;
    std::string Header = {};  // one more header line
  };

  HttpServer();
  ~HttpServer();
  std::string GetUrl(const std::string& path = "") const {
    return "http://127.0.0.1:" + std::to_string(port_) + "/" + path;
  }
  void Serve(const std::string& path, Answer answer);
  /// Responds to all requests by calling a function, one at a time, instead of serving files.
  void Serve(std::function<Answer(const Request&)> answer);
  std::vector<Request> TakeRequests();

 private:
  void Run();
  void Handle(int connection);
  bool Receive(int connection, Request& request);

  int socket_ = -1, port_ = 0;
  std::mutex lock_;
  std::map<std::string, Answer> answers_;
  std::function<Answer(const Request&)> answerAll_;
  std::vector<Request> requests_;
  std::vector<int> connections_;  // all so far; they are closed with the server
  std::vector<std::thread> handlers_;
  std::thread thread_;
};

}  // namespace Kas
