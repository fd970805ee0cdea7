#include <gtest/gtest.h>

#include "engine/Log.h"
#include "engine/assets/Files.h"
#include "engine/scene/Scene.h"

int main(int count, char** arguments) {
  testing::InitGoogleTest(&count, arguments);
  Kas::Log::CollectLines();
  auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  for (auto pack : {"base.tp", "fonts.tp"}) Kas::Files::MountPack(folder / pack);
  Kas::Files::MountFolder("tests/assets");
  auto data = folder / "test-data";  // instead of the player's own
  std::filesystem::remove_all(data);
  setenv("XDG_DATA_HOME", data.c_str(), 1);
  Kas::Scene::IsDrawn = false;  // only tests of pictures draw
  return RUN_ALL_TESTS();
}
