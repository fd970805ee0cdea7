#include <fmt/format.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/Log.h"
#include "engine/assets/Files.h"
#include "engine/assets/UnionFileSystem.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Scene.h"

/// Each test finds a device on which nothing was kept yet.
class TestPlatform : public Kas::Platform {
 public:
  explicit TestPlatform(std::filesystem::path folder) : folder_(std::move(folder)) {}
  std::filesystem::path GetDataFolder() const override {
    auto* test = testing::UnitTest::GetInstance()->current_test_info();
    auto folder = test ? folder_ / test->test_suite_name() / test->name() : folder_;
    std::filesystem::create_directories(folder);
    return folder;
  }

 private:
  std::filesystem::path folder_;
};

/// Some tests play in a copy of this program until they kill it. The thread sanitizer would end it at its first thread.
extern "C" const char* __tsan_default_options() { return "die_after_fork=0"; }

int main(int count, char** arguments) {
  testing::InitGoogleTest(&count, arguments);
  Kas::Log::CollectLines();
  auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  setenv("PATH", fmt::format("{}:{}", folder.string(), getenv("PATH")).c_str(), 1);  // commands need no quotes
  for (auto pack : {"base.tp", "fonts.tp"}) Kas::Files::MountPack(folder / pack);
  Kas::Files::Mount(Kas::RogueFileSystem::Find);
  Kas::Files::MountFolder("tests/assets");
  // Files of its own for each run, several at once included. They stay for whoever wants to know what went wrong.
  auto files = std::filesystem::temp_directory_path() / ("kastests-" + std::to_string(getpid()));
  std::filesystem::create_directories(files);
  setenv("TEST_TMPDIR", files.c_str(), 1);
  setenv("XDG_DATA_HOME", (files / "data").c_str(), 1);  // instead of the player's own
  Kas::Platform::Replace(std::make_unique<TestPlatform>(files / "data"));
  Kas::Scene::IsDrawn = false;  // only tests of pictures draw
  int result = RUN_ALL_TESTS();
  if (result == 0) std::filesystem::remove_all(files);
  return result;
}
