#include "tests/app/WholeProgram.h"

namespace Kas {

/// In "Play with a controller", the core draws all menus. The settings and the question on leaving are the program's
/// own pages: buttons belong to them until they are closed, and then to the core's menu again.
TEST(ControllerTest, OptionsAndQuitTakeTheButtonsUntilClosed) {
  for (auto* isKa1 : {"true", "false"}) {
    SCOPED_TRACE(isKa1);
    WholeProgram program({.Script = R"(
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
picture quit-question
press B01
wait 5s
picture after-quit
)",
                          .Settings = std::string("GameSetting.TouchEnabled = false\nGameSetting.IsKa1 = ") + isKa1});
    program.GetPicture("quit-question");
    EXPECT_ANY_THROW(program.GetPicture("after-quit"));
  }
}

/// The press that closes the menu doesn't skip the line behind it, even if the player has read it before.
TEST(ControllerTest, ClosingTheMenuSkipsNoLine) {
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
  WholeProgram program({.Script = R"(
wait 4s
press S
wait 3s
press S
wait 3s
press S
wait 4s
picture before
press A
wait 1s
picture menu
press Z 0.3s
wait 3s
picture after
)",
                        .Story = story.string(),
                        .Settings = "GameSetting.TouchEnabled = false"});
  std::filesystem::remove(story);
  auto getColor = [&](const char* picture) { return program.GetPicture(picture).GetColor(640, 200); };
  EXPECT_NE(getColor("menu"), getColor("before"));
  EXPECT_EQ(getColor("after"), getColor("before"));
}

}  // namespace Kas
