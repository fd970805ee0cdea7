#include <fmt/format.h>
#include <gtest/gtest.h>

#include <barrier>
#include <fstream>
#include <thread>

#include "engine/assets/Files.h"
#include "engine/assets/ValueFile.h"
#include "tests/FakePlatform.h"
#include "tests/save/cabinet/UnsafeDisk.h"

namespace Kas {

using QuillonCabinet::UnsafeDisk;

/// Buys one thing after the other. Returns the number of the last thing that had reached the device before the power
/// failure.
static int Buy(UnsafeDisk& disk, int first, int last) {
  int reached = first - 1;
  try {
    for (int bought = first; bought <= last; ++bought) {
      {
        ValueFile file("data/values", disk);  // its destructor waits for the device
        file.Set("bought", bought);
        file.Set("spent", bought * 2);
        file.Set("place", std::string(size_t(bought) * 40, 'x'));
        file.Write();
      }
      if (disk.FirstFault < 0 || disk.Calls <= disk.FirstFault) reached = bought;
    }
  } catch (const UnsafeDisk::PowerCut&) {
  }
  return reached;
}

TEST(ValueFileTest, KeepsWhatBelongsTogetherThroughAPowerCutAtAnyCall) {
  UnsafeDisk faultless;
  ASSERT_EQ(Buy(faultless, 1, 5), 5);
  for (int call = 0; call < faultless.Calls; ++call)
    for (auto fate : UnsafeDisk::Fates) {
      SCOPED_TRACE(fmt::format("power cut at call {}, unflushed data {}", call, int(fate)));
      UnsafeDisk disk;
      disk.CutsPower = true;
      disk.FirstFault = call;
      int reached = Buy(disk, 1, 5);
      disk.Restart(fate);
      disk.CutsPower = false;
      ValueFile found("data/values", disk);
      int bought = found.GetInt("bought").value_or(0);
      EXPECT_GE(bought, reached);
      EXPECT_EQ(found.GetInt("spent").value_or(0), bought * 2);
      EXPECT_EQ(Buy(disk, bought + 1, 7), 7);
      EXPECT_EQ(ValueFile("data/values", disk).GetInt("spent"), 14);
    }
}

TEST(ValueFileTest, TwoCopiesOfTheProgramLeaveEachOthersChangesAlone) {
  auto& platform = FakePlatform::Install();
  auto path = (platform.GetDataFolder() / "values").string();
  std::ofstream(path) << "{\n  \"music\": 5,\n  \"sounds\": 5,\n  \"old\": 1\n}\n";  // as earlier versions wrote it
  {
    ValueFile first(path), second(path);
    first.Set("music", 1);
    first.Write();
    second.Set("sounds", 2);
    second.Delete("old");
    second.Write();
    first.Set("language", std::string("日本語"));
    first.Write();
  }
  constexpr int count = 400;
  std::barrier step(2);
  auto buy = [&](const std::string& shop) {
    ValueFile file(path);
    for (int i = 0; i < count; ++i) {
      file.Set(shop + std::to_string(i), i);
      step.arrive_and_wait();
      file.Write();
    }
  };
  std::thread other(buy, "there");
  buy("here");
  other.join();
  ValueFile found(path);
  for (int i = 0; i < count; ++i)
    for (auto shop : {"here", "there"}) EXPECT_EQ(found.GetInt(shop + std::to_string(i)), i) << shop;
  EXPECT_EQ(found.GetProblem(), "");
  EXPECT_EQ(found.GetInt("music"), 1);
  EXPECT_EQ(found.GetInt("sounds"), 2);
  EXPECT_EQ(found.GetInt("old"), std::nullopt);
  EXPECT_EQ(*found.FindText("language"), "日本語");
  platform.Remove();
}

/// Each change is appended to the file, which would otherwise grow without end.
TEST(ValueFileTest, ALongFileIsWrittenAnew) {
  auto& platform = FakePlatform::Install();
  auto path = (platform.GetDataFolder() / "values").string();
  for (int run = 0; run < 2; ++run) {
    ValueFile file(path);
    for (int i = 0; i < 150; ++i) {
      file.Set("place", std::string(10'000, char('a' + i % 7)));
      file.Write();
    }
  }
  EXPECT_LT(std::filesystem::file_size(path), 1'600'000u);
  EXPECT_EQ(ValueFile(path).FindText("place")->size(), 10'000u);
  platform.Remove();
}

}  // namespace Kas
