#include <gtest/gtest.h>

#include "engine/assets/Files.h"

int main(int count, char** arguments) {
  testing::InitGoogleTest(&count, arguments);
  Kas::Files::MountFolder("assets");
  Kas::Files::MountFolder("tests/assets");
  return RUN_ALL_TESTS();
}
