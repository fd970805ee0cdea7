#include "tests/app/WholeProgram.h"

namespace Kas {

/// The second title's handbook with the core behind it: both count the modes of each page. Afterwards the story reads
/// on.
TEST(NotebookTest, IsReadByTouchAndByKeys) {
  auto story = std::filesystem::path(testing::TempDir()) / fmt::format("notebook-{}.txt", getpid());
  std::ofstream lines(story);
  for (auto* name : {"Look", "Tables"}) {
    std::ifstream file(fmt::format("assets/stories/ka2/{}.txt", name));
    for (std::string line; std::getline(file, line);)
      if (!line.starts_with("  title")) lines << line << "\n";
  }
  lines << "scene Steps\n  room cabin\n  gain lamp\n  gain cups\n  say marit | The lamp again. | 灯り。 | 燈。\n"
           "  say marit | Good evening. | こんばんは。 | 晚安。\n  on control 28 Steps\n  wait 1000\n";
  lines.close();
  WholeProgram program({.Hands = R"(
until MenuButton
wait 3s
press S
wait 1s
touch MenuButton
until Sheet/Tickets
wait 1s
touch Sheet/Tickets
until Button:1
wait 1.2s
press Down
press Down
expect GameKa2.Ka2KotodamaViewRequest Select=true SelectId=5
wait 0.3s
press Enter
until DetailWidget/OpenedLeaf
wait 1s
picture ticket
press Z
until ListWidget/List
wait 1s
press Z
until Sheet/System
wait 1s
touch Sheet/System
until Rows/Settings
wait 1s
touch Rows/Settings
until Music/More
wait 1s
touch Music/More
expect GameKa2.Ka2OptionRequest BgmVol=1
press Z
until Rows/Settings
wait 1s
press Z
until Sheet/System
wait 1s
press Z
while Ka2PocketbookView/Contents
wait 1s
press S
until MenuButton
picture story
)",
                        .Story = story.string(),
                        .Settings = "GameSetting.IsKa1 = false"});
  std::filesystem::remove(story);
  constexpr uint32_t orange = 0xFF638FEE;
  EXPECT_EQ(program.GetPicture("ticket").GetColor(84, 720 - 400), orange);  // it lies large on the left
}

}  // namespace Kas
