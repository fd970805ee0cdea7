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
  Kas::Scene::IsDrawn = false;  // only tests of pictures draw
  return RUN_ALL_TESTS();
}
