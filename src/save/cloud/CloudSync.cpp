#include "save/cloud/CloudSync.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "save/cabinet/LogFormat.h"
#include "save/cabinet/Logger.h"

namespace Kas::QuillonCabinet {

using Json = nlohmann::json;

static constexpr size_t MaxKeyLength = 4096;

static const char* GetName(CloudSync::StatusType status) {
  static constexpr const char* names[] = {"Initializing", "Synchronized", "Disconnected"};
  return names[int(status)];
}

static std::string ToText(std::span<const uint8_t> bytes) { return {bytes.begin(), bytes.end()}; }

static std::string MakeHeader() { return ToText(LogFormat::Header); }

CloudSync::CloudSync(std::string url, CloudCabinetAccount account, std::shared_ptr<INetworkAdaptor> adaptor)
    : Account(std::move(account)), url_(std::move(url)), adaptor_(std::move(adaptor)) {}

void CloudSync::StartSync(const ByteArray& log) {
  if (status_ == StatusType::Synchronized) throw std::runtime_error(std::string("Invalid status ") + GetName(status_));
  auto chunks = Cabinet::SplitChunks(log);
  CatchUp(chunks, Login());
  status_ = StatusType::Synchronized;
}

CloudSync::LastCommit CloudSync::Login() {
  sessionKey_.clear();
  Json request{{"name", UserName}, {"secret", Account.GetSecret()}};
  auto body = request.dump(-1, ' ', false, Json::error_handler_t::replace);
  std::string answer;
  try {
    answer = Post("login", std::move(body));
  } catch (const WebError& error) {
    if (error.Status == 409) throw IdIsTaken();
    throw;
  }

  Json result;
  result.merge_patch(Json::parse(answer));  // this drops members that are null
  std::string key = result.at("sessionKey");
  auto isPrintable = std::ranges::all_of(key, [](char letter) { return letter > ' ' && letter <= '~'; });
  if (key.empty() || key.size() > MaxKeyLength || !isPrintable)
    throw std::runtime_error("the server sent an invalid session key");
  sessionKey_ = std::move(key);
  LastCommit last{result.value("lastCommit", 0), {}};
  if (result.contains("lastCrc")) last.Crc = result["lastCrc"].get<uint32_t>();
  return last;
}

void CloudSync::CatchUp(const std::vector<Cabinet::Chunk>& chunks, const LastCommit& serverLast) {
  auto lastLocalId = chunks.empty() ? 0 : chunks.back().CommitId;
  awaitsDump_ = serverLast.Id > lastLocalId;
  NeedsDump = awaitsDump_;
  if (awaitsDump_)
    Logger::Log("The server's log will be replaced: it has commit {}, ours only {}", serverLast.Id, lastLocalId);

  auto next = std::ranges::find_if(chunks, [&](auto& chunk) { return chunk.CommitId > serverLast.Id; });
  // A log that was restored, or copied to another device, continues with the same commit ids.
  bool isDifferentLog =
      !awaitsDump_ && next != chunks.begin() && serverLast.Crc && std::prev(next)->Crc32 != *serverLast.Crc;
  if (isDifferentLog) next = chunks.begin();
  if (next == chunks.end()) return;
  // After a rebuild, a log starts with a dump. Sent as a commit, it would leave deleted records on the server.
  if (isDifferentLog || (next == chunks.begin() && next->CommitId != 1)) {
    Post("dump", MakeHeader() + ToText(next->Data.View()));
    if (++next == chunks.end()) return;
  }
  auto body = MakeHeader();
  for (; next != chunks.end(); ++next) body += next->Data.Text();
  Post("commit", std::move(body));
}

void CloudSync::Sync(std::span<const uint8_t> chunks) {
  CheckSynchronized();
  if (!awaitsDump_) Post("commit", MakeHeader() + ToText(chunks));
}

void CloudSync::SyncDump(const ByteArray& log) {
  CheckSynchronized();
  Post("dump", ToText(*log));
  awaitsDump_ = false;
}

void CloudSync::DeleteHistory() {
  if (sessionKey_.empty()) Login();
  Post("delete", "");
}

void CloudSync::CheckSynchronized() const {
  if (status_ != StatusType::Synchronized) throw std::runtime_error(std::string("Invalid status ") + GetName(status_));
}

std::string CloudSync::Post(const char* request, std::string body) {
  try {
    return adaptor_->Post(fmt::format("{}/api/u/{}/{}", url_, Account.GetId(), request), std::move(body), sessionKey_);
  } catch (const WebError&) {
    status_ = StatusType::Disconnected;
    throw;
  }
}

}  // namespace Kas::QuillonCabinet
