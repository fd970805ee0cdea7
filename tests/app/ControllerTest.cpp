#include "tests/app/WholeProgram.h"

namespace Kas {

/// In "Play with a controller" the core draws all menus. Options and the way out are the program's own: buttons belong
/// to them until they are closed, and then to the core's menu again.
TEST(ControllerTest, SettingsAndTheWayOutArePages) {
  for (auto* title : {"true", "false"}) {
    SCOPED_TRACE(title);
    WholeProgram program({.Hands = R"(
PadCame 0
wait 10s
press B12
wait 0.3s
press B12
wait 0.3s
press B12
wait 0.3s
press B01
until SettingsPage
until PageHints
wait 1s
press B14
expect Game.OptionRequest BgmVol=60
press B00 4
while SettingsPage
wait 0.5s
press B12
wait 0.3s
press B01
until Answer:true
wait 0.5s
press B14
wait 0.3s
press B01
while Answer:true
wait 0.5s
press B01
until Answer:true
wait 0.5s
picture yes
press B01
wait 5s
picture never
)",
                          .Settings = std::string("GameSetting.TouchEnabled = false\nGameSetting.IsKa1 = ") + title});
    program.GetPicture("yes");
    EXPECT_ANY_THROW(program.GetPicture("never"));
  }
}

/// The press that closes the menu skips nothing behind it, however well the player knows that.
TEST(ControllerTest, TheMenuClosesToTheLineThatWasLeft) {
  auto story = std::filesystem::path(testing::TempDir()) / fmt::format("menu-{}.txt", getpid());
  std::ofstream(story) << R"(
scene Talk
  chapter 0 16
  room river
  say | One.
  room landing
  say | Two.
  choose
    * Talk | Once more
    * Talk | Again
)";
  WholeProgram program({.Hands = R"(
wait 4s
press S
wait 3s
press S
wait 3s
press S
wait 4s
picture left
press A
wait 1s
picture menu
press Z 0.3s
wait 3s
picture back
)",
                        .Story = story.string(),
                        .Settings = "GameSetting.TouchEnabled = false"});
  std::filesystem::remove(story);
  auto getColor = [&](const char* picture) { return program.GetPicture(picture).GetColor(640, 200); };
  EXPECT_NE(getColor("menu"), getColor("left"));
  EXPECT_EQ(getColor("back"), getColor("left"));
}

}  // namespace Kas
