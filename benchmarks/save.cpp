#include <sqlite3.h>

#include <random>

#include "benchmarks/Benchmark.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Scene.h"
#include "protocol/Codec.h"
#include "save/SaveDataManager.h"

using namespace Kas;

namespace {

constexpr int slots = 100, saves = 50;

/// A record of 200 KB that can't be packed any further.
Game::SaveData MakeRecord() {
  Game::SaveData record{.Compressed = true, .Data = Bytes(150'000, '\0'), .ImagePng = Bytes(50'000, '\0')};
  std::minstd_rand random;
  for (auto& byte : record.Data) byte = char(random());
  for (auto& byte : record.ImagePng) byte = char(random());
  return record;
}

SaveDataManager& Start() {
  Scene::Clear();
  auto& manager = Scene::GetRoot().AddChild("SaveDataManager").Add<SaveDataManager>();
  manager.Init();
  return manager;
}

struct Folder : Platform {
  std::filesystem::path Path = std::filesystem::current_path() / "build/benchmark-saves";
  Folder() {
    std::filesystem::remove_all(Path);
    std::filesystem::create_directories(Path);
  }
  ~Folder() override { std::filesystem::remove_all(Path); }
  std::filesystem::path GetDataFolder() const override { return Path; }
};

/// A table of slots. Its log is synced with each transaction, the cheapest way in which it loses none.
class Database {
 public:
  explicit Database(const std::string& file) {
    Check(sqlite3_open(file.c_str(), &database_));
    Run("pragma journal_mode=wal; pragma synchronous=full; create table saves(slot integer primary key, record blob)");
    Check(sqlite3_prepare_v2(database_, "insert or replace into saves values(?, ?)", -1, &insert_, nullptr));
  }
  ~Database() {
    sqlite3_finalize(insert_);
    sqlite3_close(database_);
  }
  void Save(int slot, const Bytes& record) {
    sqlite3_bind_int(insert_, 1, slot);
    sqlite3_bind_blob(insert_, 2, record.data(), int(record.size()), SQLITE_STATIC);
    if (sqlite3_step(insert_) != SQLITE_DONE) Check(SQLITE_ERROR);
    Check(sqlite3_reset(insert_));
  }

 private:
  void Run(const char* statement) { Check(sqlite3_exec(database_, statement, nullptr, nullptr, nullptr)); }
  void Check(int result) {
    if (result != SQLITE_OK) throw std::runtime_error(sqlite3_errmsg(database_));
  }
  sqlite3* database_ = nullptr;
  sqlite3_stmt* insert_ = nullptr;
};

}  // namespace

int main() {
  Report report("save");
  auto ours = std::make_unique<Folder>();
  auto folder = ours->Path;
  Platform::Replace(std::move(ours));
  auto record = Dump(MakeRecord());

  auto& manager = Start();
  Database database(folder / "peer.db");
  double own = 0, peer = 0;
  for (int i = 0; i < saves; i++) {  // in turns, since the disk has other users
    own += Measure([&] { manager.SaveBinary(i % 10, record); }, 1);
    peer += Measure([&] { database.Save(i % 10, record); }, 1);
  }
  report.Add("a save of 200 KB, against SQLite", own / saves, peer / saves);

  for (int slot = 0; slot < slots; slot++) manager.SaveBinary(slot, record);
  report.Add("opening a store with 100 slots and reading their records", Measure([&] {
               auto& next = Start();
               for (int slot = 0; slot < slots; slot++)
                 if (!next.Load(slot)) throw std::runtime_error("a save is missing");
             }),
             0.03);
}
