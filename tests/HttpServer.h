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
    int Status = 200;  // 200 becomes 206 or 416 where a range is asked for
    std::string Body = {};
    HttpServer::Fault Fault = HttpServer::Fault::None;  // after half the body; only the first time
    bool HasRanges = true;
    std::string Header = {};  // one more line
  };

  HttpServer();
  ~HttpServer();
  std::string GetUrl(const std::string& path = "") const {
    return "http://127.0.0.1:" + std::to_string(port_) + "/" + path;
  }
  void Serve(const std::string& path, Answer answer);
  /// Answers all requests, one at a time, in place of files.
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
  std::vector<int> connections_;  // all there were; they close with the server
  std::vector<std::thread> handlers_;
  std::thread thread_;
};

}  // namespace Kas
