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
  result.merge_patch(Json::parse(answer));  // which leaves out what is null
  std::string key = result.at("sessionKey");
  auto isPrintable = std::ranges::all_of(key, [](char letter) { return letter > ' ' && letter <= '~'; });
  if (key.empty() || key.size() > MaxKeyLength || !isPrintable) throw std::runtime_error("Invalid session key");
  sessionKey_ = std::move(key);
  LastCommit last{result.value("lastCommit", 0), {}};
  if (result.contains("lastCrc")) last.Crc = result["lastCrc"].get<uint32_t>();
  return last;
}

void CloudSync::CatchUp(const std::vector<Cabinet::Chunk>& chunks, const LastCommit& last) {
  auto lastOwn = chunks.empty() ? 0 : chunks.back().CommitId;
  awaitsDump_ = last.Id > lastOwn;
  WishesDump = awaitsDump_;
  if (awaitsDump_) Logger::Log("The server has commit {}, the log only {}", last.Id, lastOwn);

  auto first = std::ranges::find_if(chunks, [&](auto& chunk) { return chunk.CommitId > last.Id; });
  // Who restores an older log, or copies it to another device, goes on from there with the same ids.
  bool isOther = !awaitsDump_ && first != chunks.begin() && last.Crc && std::prev(first)->Crc32 != *last.Crc;
  if (isOther) first = chunks.begin();
  if (first == chunks.end()) return;
  // After a rebuild a log starts with a dump. As a commit, it would leave records in place that were deleted.
  if (isOther || (first == chunks.begin() && first->CommitId != 1)) {
    Post("dump", MakeHeader() + ToText(first->Data.View()));
    if (++first == chunks.end()) return;
  }
  auto body = MakeHeader();
  for (; first != chunks.end(); ++first) body += first->Data.Text();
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
