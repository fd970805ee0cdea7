#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/Log.h"
#include "engine/assets/Files.h"
#include "engine/scene/Scene.h"

int main(int count, char** arguments) {
  testing::InitGoogleTest(&count, arguments);
  Kas::Log::CollectLines();
  auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  for (auto pack : {"base.tp", "fonts.tp"}) Kas::Files::MountPack(folder / pack);
  Kas::Files::MountFolder("tests/assets");
  // Files of its own for each run, several at once included. They stay for whoever wants to know what went wrong.
  auto files = std::filesystem::temp_directory_path() / ("kastests-" + std::to_string(getpid()));
  std::filesystem::create_directories(files);
  setenv("TEST_TMPDIR", files.c_str(), 1);
  setenv("XDG_DATA_HOME", (files / "data").c_str(), 1);  // instead of the player's own
  Kas::Scene::IsDrawn = false;                           // only tests of pictures draw
  int result = RUN_ALL_TESTS();
  if (result == 0) std::filesystem::remove_all(files);
  return result;
}
