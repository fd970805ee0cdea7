#pragma once

#include <gtest/gtest.h>

#include "engine/graphics/Device.h"
#include "engine/scene/Scene.h"

namespace Kas {

/// Saves the screen as build/…/pictures/TEST.png, for people to look at.
inline void SavePicture(const std::string& suffix = "") {
  auto& test = *testing::UnitTest::GetInstance()->current_test_info();
  auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "pictures";
  Device::ReadScreen().Save(folder / (std::string(test.test_suite_name()) + "." + test.name() + suffix + ".png"));
}

/// A small screen without a window, empty at first.
class PictureTest : public testing::Test {
 protected:
  PictureTest() {
    Device::OpenOffscreen(480, 272);
    Device::Clear();
    Scene::IsDrawn = true;
  }
  ~PictureTest() override {
    Scene::IsDrawn = false;
    SavePicture();
  }

  /// Returns the colour at a point of the screen, counted from the bottom left; red is the lowest byte.
  uint32_t GetColor(int x, int y) { return Device::ReadScreen().GetColor(x, y); }
};

}  // namespace Kas
