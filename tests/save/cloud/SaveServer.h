#pragma once

#include <atomic>
#include <nlohmann/json.hpp>

#include "save/cabinet/LogFormat.h"
#include "save/cabinet/Reader.h"
#include "tests/HttpServer.h"

namespace Kas::QuillonCabinet {

/// A save server that keeps each account's log as it comes, and refuses what doesn't continue it.
class SaveServer {
 public:
  struct Account {
    std::string Secret, SessionKey;
    Bytes Log;
    std::vector<Bytes> Older;  // logs that dumps have replaced

    Cabinet::Chunk GetLastCommit() const {
      auto chunks = Cabinet::SplitChunks(std::make_shared<Bytes>(Log));
      return chunks.empty() ? Cabinet::Chunk{} : chunks.back();
    }
  };

  std::atomic<bool> IsDown = false;  // then it responds with errors

  SaveServer() {
    http_.Serve([this](const HttpServer::Request& request) { return Answer(request); });
  }

  std::string GetUrl() const {
    auto url = http_.GetUrl();
    return url.substr(0, url.size() - 1);
  }
  std::map<int, Account> GetAccounts() {
    std::lock_guard lock(lock_);
    return accounts_;
  }
  void SetAccount(int id, Account account) {
    std::lock_guard lock(lock_);
    accounts_[id] = std::move(account);
  }
  /// Returns the names of the requests since the last call: "login", "commit" and so on.
  std::vector<std::string> TakeRequests() {
    std::vector<std::string> names;
    for (auto& request : http_.TakeRequests()) names.push_back(request.Path.substr(request.Path.rfind('/') + 1));
    return names;
  }

 private:
  HttpServer::Answer Answer(const HttpServer::Request& request) {
    if (IsDown) return {.Status = 503};
    std::lock_guard lock(lock_);
    int id = 0;
    char name[16] = {};
    if (sscanf(request.Path.c_str(), "/api/u/%d/%15s", &id, name) != 2 || request.Method != "POST")
      return {.Status = 404};
    if (name == std::string("login")) return Login(id, nlohmann::json::parse(request.Body));
    auto account = accounts_.find(id);
    if (account == accounts_.end() ||
        request.Head.find("X-Qc-Session-Key: " + account->second.SessionKey + "\r\n") == std::string::npos)
      return {.Status = 403};
    return {.Status = Take(account->second, name, {request.Body.begin(), request.Body.end()}), .HasRanges = false};
  }

  HttpServer::Answer Login(int id, const nlohmann::json& request) {
    auto& account = accounts_[id];
    if (account.Secret.empty()) account.Secret = request.at("secret");
    if (request.at("secret") != account.Secret) return {.Status = 409};
    account.SessionKey = "session-" + std::to_string(++sessions_);
    auto last = account.GetLastCommit();
    nlohmann::json answer{{"sessionKey", account.SessionKey}, {"lastCommit", last.CommitId}, {"lastCrc", last.Crc32}};
    if (account.Log.empty()) answer["lastCommit"] = answer["lastCrc"] = nullptr;
    return {.Body = answer.dump(), .HasRanges = false};
  }

  int Take(Account& account, const std::string& request, const Bytes& body) {
    constexpr auto headerSize = LogFormat::Header.size();
    if (request == "delete") return account = {.Secret = account.Secret, .SessionKey = {}, .Log = {}, .Older = {}}, 200;
    if (body.size() < headerSize) return 400;
    if (request == "dump") account.Older.push_back(std::exchange(account.Log, body));
    if (request != "commit") return 200;
    auto log = account.Log.empty() ? body : account.Log;
    if (!account.Log.empty()) log.insert(log.end(), body.begin() + headerSize, body.end());
    try {
      Cabinet::SplitChunks(std::make_shared<Bytes>(log));
    } catch (const std::exception&) {
      return 400;  // doesn't continue the log
    }
    account.Log = std::move(log);
    return 200;
  }

  std::mutex lock_;
  std::map<int, Account> accounts_;
  int sessions_ = 0;
  HttpServer http_;  // declared last, since its threads use the other members
};

}  // namespace Kas::QuillonCabinet
