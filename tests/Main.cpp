#include <gtest/gtest.h>

#include "engine/assets/Files.h"

int main(int count, char** arguments) {
  testing::InitGoogleTest(&count, arguments);
  Kas::Files::MountPack(std::filesystem::read_symlink("/proc/self/exe").parent_path() / "base.tp");
  Kas::Files::MountFolder("tests/assets");
  return RUN_ALL_TESTS();
}
