#include <fmt/format.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/Log.h"
#include "engine/assets/Files.h"
#include "engine/assets/UnionFileSystem.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Scene.h"

/// Gives each test a data folder of its own, which is empty at first.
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

/// Some tests fork this program, and kill the copy in the end. By default, the thread sanitizer would end the copy as
/// soon as it starts a thread.
extern "C" const char* __tsan_default_options() { return "die_after_fork=0"; }

int main(int count, char** arguments) {
  testing::InitGoogleTest(&count, arguments);
  Kas::Log::CollectLines();
  auto programFolder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  setenv("PATH", fmt::format("{}:{}", programFolder.string(), getenv("PATH")).c_str(),
         1);  // so tests can run `kasplayer`
  for (auto pack : {"base.tp", "fonts.tp"}) Kas::Files::MountPack(programFolder / pack);
  Kas::Files::Mount(Kas::RogueFileSystem::Find);
  Kas::Files::MountFolder("tests/assets");
  // Each run has its own folder for files, so that several can run at once. After a failure the folder stays, to help
  // find the cause.
  auto temporaryFolder = std::filesystem::temp_directory_path() / ("kastests-" + std::to_string(getpid()));
  std::filesystem::create_directories(temporaryFolder);
  setenv("TEST_TMPDIR", temporaryFolder.c_str(), 1);
  setenv("XDG_DATA_HOME", (temporaryFolder / "data").c_str(), 1);  // instead of the player's own
  Kas::Platform::Replace(std::make_unique<TestPlatform>(temporaryFolder / "data"));
  Kas::Scene::IsDrawn = false;  // only tests of pictures draw
  int result = RUN_ALL_TESTS();
  if (result == 0) std::filesystem::remove_all(temporaryFolder);
  return result;
}
