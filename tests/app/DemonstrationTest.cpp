#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>

#include "engine/assets/Files.h"
#include "engine/graphics/Pixels.h"

namespace Kas {

/// The whole program, from its start to the player's answer, with the stand-in core behind it.
TEST(DemonstrationTest, PlaysUpToAnAnswer) {
  auto folder = std::filesystem::path(testing::TempDir()) / ("demonstration-" + std::to_string(getpid()));
  std::filesystem::create_directories(folder);
  auto player = std::filesystem::read_symlink("/proc/self/exe").replace_filename("kasplayer").string();
  auto command = "XDG_DATA_HOME=" + folder.string() + " " + player +
                 " --offscreen --hands assets/hands/Demonstration.txt --pictures " + folder.string() + " > " +
                 (folder / "log").string() + " 2>&1";
  EXPECT_EQ(std::system(command.c_str()), 0) << "see " << folder;

  auto file = folder / "question.png";
  ASSERT_TRUE(std::filesystem::exists(file));
  auto question = Pixels::Decode(FileRange{file, 0, std::filesystem::file_size(file)}.Read());
  constexpr uint32_t vat = 0xFF451F14;
  EXPECT_EQ(question.GetColor(1100, 720 - 232), vat);  // an answer
  EXPECT_EQ(question.GetColor(800, 720 - 660), vat);   // the speech window
  if (!HasFailure()) std::filesystem::remove_all(folder);
}

}  // namespace Kas
