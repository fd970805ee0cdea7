#include <gtest/gtest.h>

#include <chrono>

#include "engine/Log.h"
#include "engine/assets/Files.h"
#include "save/cloud/CloudSyncWorker.h"
#include "tests/FakePlatform.h"
#include "tests/save/cabinet/State.h"
#include "tests/save/cloud/SaveServer.h"

namespace Kas::QuillonCabinet {
namespace {

/// A program that saves, is closed and started again, and its save server.
class CloudSyncTest : public testing::Test {
 protected:
  ~CloudSyncTest() override {
    Stop();
    platform_.Remove();
    Log::Lines.clear();
  }

  void Start(bool isOnline = true) {
    Stop();
    storage_ = std::make_shared<Cabinet::FileStorage>(GetPath(), 64, 2000, 2.0f, false);
    cabinet_ = std::make_unique<Cabinet>(storage_);
    if (isOnline) worker_ = std::make_unique<CloudSyncWorker>(server_.GetUrl(), GetAccountPath(), *storage_);
  }
  void Stop() {
    worker_.reset();
    cabinet_.reset();
    storage_.reset();
  }

  void Save(int key, const std::string& value) {
    value.empty() ? (void)cabinet_->Delete(uint64_t(key)) : cabinet_->Put(uint64_t(key), value);
    cabinet_->Commit();
    if (worker_) worker_->Sync();
  }

  std::string GetPath() const { return (platform_.GetDataFolder() / "savedata.qc").string(); }
  std::string GetAccountPath() const { return GetPath() + ".cloudsync"; }
  int GetId() const { return CloudCabinetAccount::LoadOrCreate(GetAccountPath()).GetId(); }

  static void WaitUntil(const std::function<bool()>& isMet) {
    auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (!isMet()) {
      if (std::chrono::steady_clock::now() > end) FAIL() << "the condition has to be met within 10 seconds";
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  }

  /// Returns what our own reader finds in the server's copy.
  State GetCopy() {
    auto log = server_.GetAccounts()[GetId()].Log;
    if (log.empty()) return {};
    Cabinet copy(std::make_shared<Bytes>(log));
    EXPECT_FALSE(copy.IsRecovered());
    return GetState(copy);
  }
  void ExpectCopy() {
    WaitUntil([&] { return GetCopy() == GetState(*cabinet_); });
  }

  FakePlatform& platform_ = FakePlatform::Install();
  SaveServer server_;
  std::shared_ptr<Cabinet::FileStorage> storage_;
  std::unique_ptr<Cabinet> cabinet_;
  std::unique_ptr<CloudSyncWorker> worker_;
};

TEST_F(CloudSyncTest, TheServersLogReadsBackEqual) {
  Start();
  for (int i = 0; i < 60; i++) Save(i % 7, std::string(size_t(i % 5) * 60, char('a' + i % 26)));
  ExpectCopy();
  EXPECT_FALSE(server_.GetAccounts()[GetId()].Older.empty());  // it was rebuilt meanwhile

  Start(false);  // what is saved without a network follows at the next start, with its deletions
  Save(1, "offline");
  Save(2, "");
  Start();
  ExpectCopy();
  Start(false);
  Save(3, "");
  storage_->Rebuild();
  Start();
  ExpectCopy();
  Start(false);
  Save(4, "");
  storage_->Rebuild();
  Save(5, "after it");
  Start();
  Save(6, "at once");
  ExpectCopy();
  EXPECT_EQ(server_.GetAccounts().size(), 1u);
}

TEST_F(CloudSyncTest, UploadsOnlyWhatTheServerLacks) {
  Start(false);
  for (int i = 1; i <= 7; i++) Save(i, "x");
  Start();
  ExpectCopy();
  EXPECT_EQ(server_.TakeRequests(), (std::vector<std::string>{"login", "commit"}));
  Start();
  WaitUntil([&] { return worker_->GetStatus() == CloudSync::StatusType::Synchronized; });
  for (int minute = 0; minute < 3; ++minute) worker_->Sync();
  Save(8, "x");
  ExpectCopy();
  EXPECT_EQ(server_.TakeRequests(), (std::vector<std::string>{"login", "commit"}));
}

TEST_F(CloudSyncTest, ContinuesAfterAFailure) {
  Start();
  Save(1, "x");
  ExpectCopy();
  server_.IsDown = true;
  Save(2, "while it is down");
  WaitUntil([&] { return worker_->GetStatus() == CloudSync::StatusType::Disconnected; });
  Save(3, "later");
  server_.IsDown = false;
  WaitUntil([&] {
    worker_->Reconnect();
    return worker_->GetStatus() == CloudSync::StatusType::Synchronized;
  });
  Save(4, "and on");
  ExpectCopy();
  EXPECT_TRUE(server_.GetAccounts()[GetId()].Older.empty());
  Stop();
  auto line = "error: [CloudSync] saves can't be copied to the server: HTTP/1.1 503 Answer";
  EXPECT_EQ(std::ranges::count(Log::Lines, line), 1);
}

TEST_F(CloudSyncTest, ALostLogStartsTheCopyAnewAndTheServerKeepsTheOldOne) {
  Start();
  for (int i = 1; i <= 5; i++) Save(i, "x");
  ExpectCopy();
  Stop();
  std::filesystem::remove(GetPath());
  Start();
  WaitUntil([&] { return worker_->GetStatus() == CloudSync::StatusType::Synchronized; });
  std::filesystem::create_directory(GetPath() + ".tmp");  // the log can't be rewritten yet
  Save(9, "new");
  std::filesystem::remove(GetPath() + ".tmp");
  Save(8, "newer");
  ExpectCopy();
  EXPECT_EQ(server_.GetAccounts()[GetId()].Older.size(), 1u);
}

TEST_F(CloudSyncTest, ARestoredLogThatWentOnOfflineTakesTheCopysPlace) {
  Start();
  Save(1, "x");
  ExpectCopy();
  Stop();
  auto older = ReadFile(GetPath());
  Start();
  Save(2, "lost");
  ExpectCopy();
  Stop();
  ReplaceFile(GetPath(), older);
  Start(false);
  Save(3, "offline");
  Save(4, "offline");
  Start();
  ExpectCopy();
  EXPECT_EQ(server_.GetAccounts()[GetId()].Older.size(), 1u);
}

TEST_F(CloudSyncTest, NobodyTouchesAnotherPlayersSaves) {
  Start();
  Save(1, "mine");
  ExpectCopy();
  auto id = GetId();
  auto mine = server_.GetAccounts()[id];

  // Another installation draws the same id.
  auto other = mine;
  other.Secret = "somebody else's";
  server_.SetAccount(id, other);
  Start();
  WaitUntil([&] { return server_.GetAccounts().size() == 2; });
  ExpectCopy();
  EXPECT_NE(GetId(), id);
  EXPECT_EQ(server_.GetAccounts()[id].Log, mine.Log);
  EXPECT_TRUE(std::filesystem::exists(GetAccountPath() + ".bad"));

  CloudSync intruder(server_.GetUrl(), CloudCabinetAccount(), std::make_shared<HttpNetworkAdaptor>());
  EXPECT_THROW(HttpNetworkAdaptor().Post(fmt::format("{}/api/u/{}/delete", server_.GetUrl(), id), "", "guess"),
               CloudSync::WebError);
  intruder.DeleteHistory();  // only its own history
  EXPECT_EQ(server_.GetAccounts()[id].Log, mine.Log);
}

TEST_F(CloudSyncTest, InvalidResponsesAreRefused) {
  HttpServer http;
  struct {
    const char* description;
    std::string body;
    int status = 200;
  } rows[] = {{"no JSON", "hello"},
              {"no key", "{}"},
              {"a key with a header in it", R"({"sessionKey": "a\r\nX-Other: b"})"},
              {"a key that is too long", R"({"sessionKey": ")" + std::string(5000, 'x') + "\"}"},
              {"too much", std::string(100'000, ' ') + R"({"sessionKey": "a"})"},
              {"an error", R"({"sessionKey": "a"})", 500}};
  for (auto& [description, body, status] : rows) {
    SCOPED_TRACE(description);
    http.Serve([&](const HttpServer::Request&) {
      return HttpServer::Answer{.Status = status, .Body = body, .HasRanges = false};
    });
    CloudSync sync(http.GetUrl("x"), CloudCabinetAccount(), std::make_shared<HttpNetworkAdaptor>());
    EXPECT_THROW(sync.StartSync(std::make_shared<Bytes>()), std::exception);
    EXPECT_THROW(sync.Sync({}), std::runtime_error);
    EXPECT_EQ(http.TakeRequests().size(), 1u);
  }
}

TEST_F(CloudSyncTest, EndsAtOnceWhenTheServerHangs) {
  HttpServer http;
  http.Serve([&](const HttpServer::Request&) {
    return HttpServer::Answer{.Body = "{}", .Fault = HttpServer::Fault::Stall, .HasRanges = false};
  });
  Start(false);
  auto start = std::chrono::steady_clock::now();
  {
    CloudSyncWorker worker(http.GetUrl(), GetAccountPath(), *storage_);
    WaitUntil([&] { return !http.TakeRequests().empty(); });
  }
  EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(4));
}

TEST_F(CloudSyncTest, ADamagedAccountFileIsKeptAndReplaced) {
  auto account = CloudCabinetAccount::Create(GetAccountPath());
  EXPECT_EQ(CloudCabinetAccount(account.Serialize()).GetSecret(), account.GetSecret());
  auto permissions = std::filesystem::status(GetAccountPath()).permissions();
  EXPECT_EQ(permissions, std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);

  auto text = account.Serialize();
  text.back() = '!';
  ReplaceFile(GetAccountPath(), text);
  EXPECT_NE(GetId(), account.GetId());
  EXPECT_TRUE(std::filesystem::exists(GetAccountPath() + ".bad"));
  for (auto wrong : {"", "1:5:x", "1:5:x:y:z", "1:five:x:y", "1:-5:x:y", "1:99999999999:x:y"})
    EXPECT_THROW(CloudCabinetAccount{wrong}, std::runtime_error) << wrong;
}

}  // namespace
}  // namespace Kas::QuillonCabinet
