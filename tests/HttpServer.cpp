#include "tests/HttpServer.h"

#include <arpa/inet.h>
#include <fmt/format.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstdlib>
#include <stdexcept>
#include <utility>

namespace Kas {

HttpServer::HttpServer() : socket_(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
  setenv("no_proxy", "127.0.0.1", 1);
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t size = sizeof address;
  auto* generic = reinterpret_cast<sockaddr*>(&address);
  if (bind(socket_, generic, size) != 0 || listen(socket_, 16) != 0 || getsockname(socket_, generic, &size) != 0)
    throw std::runtime_error("the test's web server can't start");
  port_ = ntohs(address.sin_port);
  thread_ = std::thread([this] { Run(); });
}

HttpServer::~HttpServer() {
  shutdown(socket_, SHUT_RDWR);
  thread_.join();
  for (int connection : connections_) shutdown(connection, SHUT_RDWR);
  for (auto& handler : handlers_) handler.join();
  for (int connection : connections_) close(connection);
  close(socket_);
}

void HttpServer::Serve(const std::string& path, Answer answer) {
  std::lock_guard lock(lock_);
  answers_["/" + path] = std::move(answer);
}

void HttpServer::Serve(std::function<Answer(const Request&)> answer) {
  std::lock_guard lock(lock_);
  answerAll_ = std::move(answer);
}

std::vector<HttpServer::Request> HttpServer::TakeRequests() {
  std::lock_guard lock(lock_);
  return std::exchange(requests_, {});
}

void HttpServer::Run() {
  for (int connection; (connection = accept4(socket_, nullptr, nullptr, SOCK_CLOEXEC)) >= 0;) {
    connections_.push_back(connection);
    handlers_.emplace_back([this, connection] { Handle(connection); });
  }
}

bool HttpServer::Receive(int connection, Request& request) {
  std::string data;
  size_t headEnd = data.npos, length = 0;
  while (headEnd == data.npos || data.size() < headEnd + 4 + length) {
    char buffer[65536];
    auto count = recv(connection, buffer, sizeof buffer, 0);
    if (count <= 0) return false;
    data.append(buffer, size_t(count));
    if (headEnd != data.npos || (headEnd = data.find("\r\n\r\n")) == data.npos) continue;
    request.Head = data.substr(0, headEnd + 2);
    auto at = request.Head.find("Content-Length: ");
    if (at != data.npos) length = std::stoull(request.Head.substr(at + 16));
  }
  request.Method = data.substr(0, data.find(' '));
  auto pathStart = request.Method.size() + 1;
  request.Path = data.substr(pathStart, data.find(' ', pathStart) - pathStart);
  request.Body = data.substr(headEnd + 4);
  return true;
}

void HttpServer::Handle(int connection) {
  Request request;
  if (!Receive(connection, request)) return;
  Answer answer{.Status = 404, .Body = "nothing here"};
  {
    std::lock_guard lock(lock_);
    requests_.push_back(request);
    if (answerAll_) answer = answerAll_(request);
    else if (auto found = answers_.find(request.Path); found != answers_.end()) {
      answer = found->second;
      found->second.Fault = Fault::None;
    }
  }
  auto rangeHeader = request.Head.find("Range: bytes=");
  if (answer.Status == 200 && answer.HasRanges && rangeHeader != std::string::npos) {
    auto from = std::stoull(request.Head.substr(rangeHeader + 13));
    bool isInside = from < answer.Body.size();
    answer.Status = isInside ? 206 : 416;
    answer.Body = isInside ? answer.Body.substr(from) : "";
  }
  auto response = fmt::format("HTTP/1.1 {} Answer\r\nContent-Length: {}\r\nConnection: close\r\n{}\r\n", answer.Status,
                              answer.Body.size(), answer.Header);
  response += answer.Fault == Fault::None ? answer.Body : answer.Body.substr(0, answer.Body.size() / 2);
  for (size_t sent = 0; sent < response.size();) {
    auto count = send(connection, response.data() + sent, response.size() - sent, MSG_NOSIGNAL);
    if (count <= 0) break;
    sent += size_t(count);
  }
  if (answer.Fault == Fault::Trickle)
    for (auto letter : answer.Body.substr(answer.Body.size() / 2)) {
      if (send(connection, &letter, 1, MSG_NOSIGNAL) <= 0) break;
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
  if (answer.Fault != Fault::Stall) shutdown(connection, SHUT_RDWR);
}

}  // namespace Kas
