#include <gtest/gtest.h>

#include "save/cabinet/FileStorage.h"
#include "save/cabinet/Logger.h"
#include "save/cabinet/Reader.h"
#include "tests/save/cabinet/State.h"
#include "tests/save/cabinet/UnsafeDisk.h"

namespace Kas::QuillonCabinet {
namespace {

const std::string LogPath = "data/savedata.qc";

std::shared_ptr<Cabinet::FileStorage> MakeStorage(UnsafeDisk& disk) {
  return std::make_shared<Cabinet::FileStorage>(LogPath, 64, 150, 2.0f, true,
                                                disk);  // small, so that it's rebuilt often
}

class StoreFaultTest : public testing::Test {
 protected:
  StoreFaultTest() { Logger::LogEnabled = false; }
  ~StoreFaultTest() override { Logger::LogEnabled = true; }

  /// Opens the store and makes commits until the end or a power failure; after a commit that fails, the program
  /// continues.
  void MakeCommits(UnsafeDisk& disk) {
    states_ = {{}};
    reported_ = 0;
    try {
      Cabinet cabinet(MakeStorage(disk));
      for (int i = 0; i < 14; i++) {
        cabinet.Put(CabinetKey(uint64_t(i % 4 + 1)), std::string(10 + size_t(i) * 5, char('a' + i)));
        if (i % 5 == 4) cabinet.Delete(CabinetKey(uint64_t(1)));
        states_.push_back(GetState(cabinet));
        try {
          cabinet.Commit();
          reported_ = states_.size() - 1;
        } catch (const std::system_error&) {
          hasFailed_ = true;
        }
      }
    } catch (const UnsafeDisk::PowerCut&) {
    }
  }

  std::vector<State> states_;  // after each commit
  size_t reported_;            // index of the last state that was reported as written
  bool hasFailed_ = false;
};

TEST_F(StoreFaultTest, KeepsEveryReportedCommitThroughAPowerCutAtAnyCall) {
  UnsafeDisk faultless;
  MakeCommits(faultless);
  ASSERT_TRUE(faultless.Exists(LogPath + ".prev"));
  for (int call = 0; call < faultless.Calls; call++)
    for (auto fate : UnsafeDisk::Fates) {
      SCOPED_TRACE(fmt::format("power cut at call {}, unflushed data {}", call, int(fate)));
      UnsafeDisk disk;
      disk.CutsPower = true;
      disk.FirstFault = call;
      MakeCommits(disk);
      disk.Restart(fate);
      auto expected = states_[reported_];
      auto next = states_[std::min(reported_ + 1, states_.size() - 1)];
      Cabinet cabinet(MakeStorage(disk));
      auto found = GetState(cabinet);
      ASSERT_TRUE(found == expected || found == next) << found.size() << " records";

      cabinet.Put("later", "words");  // new commits are appended to what was found
      cabinet.Commit();
      found = GetState(cabinet);
      disk.Restart(UnsafeDisk::Fate::Lost);
      ASSERT_EQ(GetState(Cabinet(MakeStorage(disk))), found);
    }
}

TEST_F(StoreFaultTest, SurvivesASecondPowerCutDuringItsRecovery) {
  UnsafeDisk faultless;
  MakeCommits(faultless);
  for (int call = 0; call < faultless.Calls; call++)
    for (int secondCall = 0; secondCall < 12; secondCall++) {
      SCOPED_TRACE(fmt::format("power cuts at call {} and {} calls into the next start", call, secondCall));
      UnsafeDisk disk;
      disk.CutsPower = true;
      disk.FirstFault = call;
      MakeCommits(disk);
      disk.Restart(UnsafeDisk::Fate::Torn);
      disk.FirstFault = disk.Calls + secondCall;
      try {
        Cabinet cabinet(MakeStorage(disk));
      } catch (const UnsafeDisk::PowerCut&) {
      }
      disk.Restart(UnsafeDisk::Fate::Lost);
      auto found = GetState(Cabinet(MakeStorage(disk)));
      ASSERT_TRUE(found == states_[reported_] || found == states_[std::min(reported_ + 1, states_.size() - 1)]);
    }
}

TEST_F(StoreFaultTest, ContinuesWhicheverCallsFail) {
  UnsafeDisk faultless;
  MakeCommits(faultless);
  for (int call = 0; call < faultless.Calls; call++)
    for (int count : {1, 2, 3, 10}) {
      SCOPED_TRACE(fmt::format("{} calls fail from call {} on", count, call));
      UnsafeDisk disk;
      disk.FirstFault = call;
      disk.LastFault = call + count - 1;
      MakeCommits(disk);
      disk.Restart(UnsafeDisk::Fate::Lost);
      auto found = GetState(Cabinet(MakeStorage(disk)));
      ASSERT_TRUE(found == states_[reported_] || found == states_.back());  // a failed commit may have got through
    }
  EXPECT_TRUE(hasFailed_);
}

TEST_F(StoreFaultTest, KeepsAFullStoreWhenOpeningItFails) {
  for (int call = 0; call < 15; call++)
    for (int count : {1, 2, 100}) {
      SCOPED_TRACE(fmt::format("{} calls fail from call {} on", count, call));
      UnsafeDisk disk;
      MakeCommits(disk);
      disk.Restart(UnsafeDisk::Fate::Kept);
      disk.FirstFault = disk.Calls + call;
      disk.LastFault = disk.FirstFault + count - 1;
      {
        Cabinet cabinet(MakeStorage(disk));
        cabinet.Put("later", "words");
        try {
          cabinet.Commit();
        } catch (const std::system_error&) {
        }
      }
      disk.Restart(UnsafeDisk::Fate::Lost);
      auto found = GetState(Cabinet(MakeStorage(disk)));
      found.erase(CabinetKey("later"));
      ASSERT_EQ(found, states_.back());
    }
}

TEST_F(StoreFaultTest, LosesOnlyTheDamagedChunk) {
  UnsafeDisk faultless;
  std::vector<size_t> ends;    // of the header and each chunk
  std::vector<State> changes;  // that a chunk holds; an empty value is a deletion
  {
    Cabinet cabinet(std::make_shared<Cabinet::FileStorage>(LogPath, 64, 100000, 8.0f, true, faultless));
    ends.push_back(faultless[LogPath].size());
    for (size_t i = 0; i < 6; i++) {
      State change{{uint64_t(i % 4) << 40, std::string(i * 30 + 1, 'x')}};
      if (i == 4) change = {{uint64_t{0}, ""}, {uint64_t{2} << 40, "changed"}};
      for (auto& [key, value] : change) value.empty() ? (void)cabinet.Delete(key) : cabinet.Put(key, value);
      cabinet.Commit();
      changes.push_back(change);
      ends.push_back(faultless[LogPath].size());
    }
  }
  auto log = faultless[LogPath];

  auto check = [&](const Bytes& damaged, auto isLost) {
    UnsafeDisk disk;
    disk[LogPath] = damaged;
    State expected;
    for (size_t i = 0; i < changes.size(); i++)
      for (auto& [key, value] : changes[i]) {
        if (isLost(i)) continue;
        if (value.empty()) expected.erase(key);
        else expected[key] = value;
      }
    {
      Cabinet cabinet(MakeStorage(disk));
      ASSERT_EQ(GetState(cabinet), expected);
      Cabinet::SplitChunks(std::make_shared<Bytes>(disk[LogPath]));  // CloudSync has to be able to read it, too
      cabinet.Put("new", "record");
      cabinet.Commit();
    }
    expected[CabinetKey("new")] = "record";
    ASSERT_EQ(GetState(Cabinet(MakeStorage(disk))), expected);
  };
  for (size_t length = 0; length < log.size(); length++) {
    SCOPED_TRACE(fmt::format("cut to {} bytes", length));
    check({log.begin(), log.begin() + ptrdiff_t(length)}, [&](size_t chunk) { return ends[chunk + 1] > length; });
  }
  for (size_t at = 0; at < log.size(); at++)
    for (int change : {1, 0x80, 0xFF, int(log[at])}) {  // the last makes it zero
      if (change == 0) continue;
      SCOPED_TRACE(fmt::format("byte {} changed by {}", at, change));
      auto damaged = log;
      damaged[at] ^= uint8_t(change);
      check(damaged, [&](size_t chunk) { return ends[chunk] <= at && at < ends[chunk + 1]; });
    }
}

TEST_F(StoreFaultTest, AFileThatCantBeWrittenLeavesNothingOnAFullDisk) {
  for (int call : {1, 2, 3}) {  // writing, flushing, moving
    UnsafeDisk disk;
    disk["file"] = {1};
    disk.FirstFault = disk.LastFault = call;
    EXPECT_THROW(disk.WriteAtomically("file", Bytes{2, 3}), std::system_error);
    EXPECT_FALSE(disk.Exists("file.tmp"));
    EXPECT_EQ(disk["file"], Bytes{1});
  }
}

TEST_F(StoreFaultTest, KeepsDamagedFilesUnderNamesOfTheirOwn) {
  UnsafeDisk disk;
  for (std::string foreign : {"hello", "XY", "XYZ", "game"}) {
    disk[LogPath] = {foreign.begin(), foreign.end()};
    Cabinet cabinet(MakeStorage(disk));
    EXPECT_EQ(cabinet.GetRecoveryInfo()->Message, "Invalid file header");
    EXPECT_EQ(disk[LogPath], (Bytes{'Q', 'C', 1}));
  }
  // The newest damaged file comes first, and only three stay.
  EXPECT_EQ(disk[LogPath + ".bad"].size(), 4u);
  EXPECT_EQ(disk[LogPath + ".bad2"].size(), 3u);
  EXPECT_EQ(disk[LogPath + ".bad3"].size(), 2u);
  EXPECT_FALSE(disk.Exists(LogPath + ".bad4"));
}

TEST_F(StoreFaultTest, ReadsThePreviousFileWhenTheLogIsGone) {
  UnsafeDisk disk;
  MakeCommits(disk);
  auto previous = disk[LogPath + ".prev"];
  for (size_t length : {0u, 3u, 20u}) {
    UnsafeDisk damaged;
    damaged[LogPath] = {disk[LogPath].begin(), disk[LogPath].begin() + length};
    damaged[LogPath + ".prev"] = previous;
    Cabinet cabinet(MakeStorage(damaged));
    EXPECT_GT(cabinet.Count(), 0u);
    EXPECT_TRUE(cabinet.IsRecovered());
  }
}

TEST_F(StoreFaultTest, ADamagedFirstChunkIsReadFromThePreviousFile) {
  UnsafeDisk disk;
  MakeCommits(disk);
  auto log = disk[LogPath];
  auto chunks = Cabinet::SplitChunks(std::make_shared<Bytes>(log));
  ASSERT_GT(chunks.size(), 1u);  // a rebuilt chunk, and later ones
  log[10] ^= 1;
  disk[LogPath] = log;
  disk.Restart(UnsafeDisk::Fate::Kept);
  auto capacity = std::exchange(disk.Capacity, 0);
  {  // a full disk doesn't cost us the previous file
    Cabinet cabinet(MakeStorage(disk));
    cabinet.Put("new", "record");
    EXPECT_THROW(cabinet.Commit(), std::system_error);
  }
  disk.Capacity = capacity;
  Cabinet cabinet(MakeStorage(disk));
  EXPECT_EQ(GetState(cabinet), states_.back());
  EXPECT_EQ(cabinet.CommitId(), chunks.back().CommitId);
  EXPECT_TRUE(cabinet.IsRecovered());
}

TEST_F(StoreFaultTest, ASecondCopyCanSaveOnceTheFirstIsClosed) {
  UnsafeDisk disk;
  auto first = std::make_unique<Cabinet>(MakeStorage(disk));
  first->Put("name", "value");
  first->Commit();
  auto log = disk[LogPath];

  auto storage = MakeStorage(disk);
  Cabinet second(storage);
  EXPECT_EQ(GetState(second), GetState(*first));
  EXPECT_EQ(storage->GetOpenError()->code(), std::errc::device_or_resource_busy);
  second.Put("second", "its own");
  second.Delete("name");
  EXPECT_THROW(second.Commit(), std::system_error);
  EXPECT_EQ(disk[LogPath], log);

  first->Put("first", "later");
  first->Commit();
  first.reset();
  second.Commit();
  State expected{{CabinetKey("first"), "later"}, {CabinetKey("second"), "its own"}};
  EXPECT_EQ(GetState(second), expected);
  disk.Restart(UnsafeDisk::Fate::Lost);
  EXPECT_EQ(GetState(Cabinet(MakeStorage(disk))), expected);
}

TEST_F(StoreFaultTest, SavesSurviveChangesToTheFileByOthers) {
  struct {
    const char* description;
    std::function<void(UnsafeDisk&)> change;
    bool hasCopy = true;
  } rows[] = {
      {"deleted", [](auto& disk) { disk.Delete(LogPath); }, false},
      {"cut", [](auto& disk) { disk[LogPath].resize(5); }},
      {"written longer", [](auto& disk) { disk[LogPath].push_back(1); }},
      {"replaced",
       [](auto& disk) {
         disk.WriteAtomically(LogPath, Bytes{'Q', 'C', 1});
       }},
      {"replaced by its copy", [](auto& disk) { disk.WriteAtomically(LogPath, Bytes(disk[LogPath])); }},
  };
  for (auto& [description, change, hasCopy] : rows) {
    SCOPED_TRACE(description);
    UnsafeDisk disk;
    auto storage = MakeStorage(disk);
    int findings = 0;
    storage->OnFinding = [&](Cabinet::FileStorage::Finding finding) {
      EXPECT_EQ(finding, Cabinet::FileStorage::Finding::Foreign);
      findings++;
    };
    Cabinet cabinet(storage);
    cabinet.Put("one", "value");
    cabinet.Commit();
    change(disk);
    cabinet.Put("two", "value");
    cabinet.Commit();
    cabinet.Put("three", "value");
    cabinet.Commit();
    EXPECT_EQ(findings, 1);
    EXPECT_EQ(disk.Exists(LogPath + ".foreign"), hasCopy);
    disk.Restart(UnsafeDisk::Fate::Lost);
    EXPECT_EQ(GetState(Cabinet(MakeStorage(disk))).size(), 3u);
  }
}

TEST_F(StoreFaultTest, ShortensTheLogBeforeAFullDiskRefusesASave) {
  constexpr size_t save = 30'000;
  UnsafeDisk disk;
  disk.Capacity = 1'000'000;
  Cabinet cabinet(std::make_shared<Cabinet::FileStorage>(LogPath, 64, 400'000, 1.0f, true, disk));
  for (int i = 0; i < 100; i++) {
    cabinet.Put("slot", std::string(save, char('a' + i % 26)));
    cabinet.Commit();
  }
  ASSERT_TRUE(disk.Exists(LogPath + ".prev"));
  disk["another program's"].resize(disk.GetFreeSpace("") - save / 2);
  cabinet.Put("slot", std::string(save, '1'));
  cabinet.Commit();
  EXPECT_FALSE(disk.Exists(LogPath + ".prev"));

  disk["another program's"].resize(disk["another program's"].size() + disk.GetFreeSpace(""));
  auto state = GetState(cabinet);
  cabinet.Put("slot", std::string(save, '2'));
  EXPECT_THROW(cabinet.Commit(), std::system_error);
  EXPECT_EQ(GetState(Cabinet(std::make_shared<Bytes>(disk[LogPath]))), state);
  disk["another program's"].clear();
  cabinet.Commit();
  state = GetState(cabinet);
  disk.Restart(UnsafeDisk::Fate::Lost);
  EXPECT_EQ(GetState(Cabinet(MakeStorage(disk))), state);
}

}  // namespace
}  // namespace Kas::QuillonCabinet
