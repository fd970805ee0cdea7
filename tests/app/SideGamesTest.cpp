#include "tests/app/WholeProgram.h"

namespace Kas {

/// Returns a script that opens one of the two small games from the title's menu, by its position in the list.
static std::string OpenGame(int game) {
  return fmt::format(R"({}
until Button:3
wait 1.5s
touch Button:{}
until Ka2HelpView/Contents
wait 1.5s
touch GoOn
)",
                     OpenFromTitle("Menu:3", {"Entry:3/Row"}), game);
}

constexpr const char* settings = "GameSetting.IsKa1 = false";

static int GetRed(const Pixels& picture, int x, int y) { return int(picture.GetColor(x, 720 - y) & 0xFF); }

/// A player who does nothing loses five lamps. A player who flies from side to side, and uses the ring, lasts until
/// morning.
TEST(SideGamesTest, TheLampMothIsPlayedUntilItIsWon) {
  std::string night = "until Flutter\npress F\nuntil Resume\nwait 1s\npress S until Flutter\npress Left 32\n";
  for (int i = 0; i < 13; ++i)
    night += "press A 1.3s\npress Right 32\npress A 1.3s\npress Right 32\npress A 1.3s\npress E\npress Left 64\n";
  WholeProgram program({.Script = OpenGame(1) + "until Button:1\nwait 1s\npicture lost\ntouch Button:1\n" + night +
                                  "until Button:1\nwait 1s\npicture won\ntouch Button:2\nuntil Entry:3\n",
                        .Settings = settings});
  constexpr int x = 640, y = 555;  // the sky above the roof
  EXPECT_LT(GetRed(program.GetPicture("lost"), x, y), 0x90);
  EXPECT_GT(GetRed(program.GetPicture("won"), x, y), 0xA0);
}

/// On a tall screen, the picture fades into dusk above and below, where the text stands.
TEST(SideGamesTest, TheReasonForALossIsReadableOnATallScreen) {
  WholeProgram program(
      {.Script = OpenGame(1) + "until Button:1\nwait 1s\npicture lost\n", .Settings = settings, .Size = "960x720"});
  auto picture = program.GetPicture("lost");
  int palePixels = 0;
  for (int x = 300; x < 660; ++x)
    for (int y = 44; y < 70; ++y) palePixels += GetRed(picture, x, y) > 0xD0;
  EXPECT_GT(palePixels, 300);
}

TEST(SideGamesTest, ThePaperConductorLightsEveryPage) {
  WholeProgram program({.Script = OpenGame(2) + R"(
until Lamp
wait 0.5s
# The key that opens the pause closes it
press Z
until Button:3
wait 1s
press Z
until Lamp
wait 0.5s
# A pencil lies over the first gap. Right is held longer than the page is: on the next one he waits
press S
press Right 140
press S
press Right 125
wait 0.5s
# He hops over the second one
press S
press Right 57
press Up
wait 1s
press Right 12
press S
press Right 135
wait 0.5s
press S
press Right 10
press Up
wait 1s
press S
press Right 25
press Up
wait 1s
press S
press Right 105
wait 0.5s
press S
press Right 2
press Up
wait 1s
press S
press Up
wait 1s
press S
press Up
wait 1s
press Right 75
until Button:2
wait 1s
picture won
touch Button:2
until Entry:3
)",
                        .Settings = settings});
  constexpr int x = 320, y = 440;  // the first lamp of the last page
  EXPECT_EQ(GetRed(program.GetPicture("won"), x, y), 0xFF);
}

/// The screens explain the keys once the player uses them, and no longer after a touch.
TEST(SideGamesTest, ControlHelpMatchesTheDeviceInUse) {
  WholeProgram program({.Script = R"(
until "画面をタップ"
PadCame 0
until "右のボタンを押す"
press Left
until "Sキーを押す"
wait 9s
press S
until Menu:3
wait 1s
press Down
wait 0.3s
press S
until Entry:3
wait 1.5s
press Down
wait 0.3s
press Down
wait 0.5s
press S
until Button:3
wait 1.5s
press S
until Ka2HelpView/Contents
wait 1.5s
press S
until Flutter
wait 1s
press Left
wait 0.5s
picture keys
touch Flutter
wait 0.5s
picture finger
)",
                        .Settings = settings});
  constexpr int x = 640, y = 17;  // the plate with the keys, before the night
  EXPECT_NE(program.GetPicture("keys").GetColor(x, 720 - y), program.GetPicture("finger").GetColor(x, 720 - y));
}

/// Help describes the device with which the menu was opened.
TEST(SideGamesTest, MenuHelpMatchesTheDeviceThatOpenedIt) {
  WholeProgram program({.Script = OpenFromTitle("Menu:2") + R"(
until MenuButton
wait 3s
press S
wait 1s
touch MenuButton
until "Help"
wait 1.5s
touch "Help"
until "Press to read on"
wait 1.5s
press Z
while "Press to read on"
wait 1s
press S
wait 1s
press A
until "Help"
wait 1.5s
touch "Help"
until "the right button, or S"
)",
                        .Settings = "MoviePlayerView.SkipOpening = true\n",
                        .Language = "en"});
}

}  // namespace Kas
