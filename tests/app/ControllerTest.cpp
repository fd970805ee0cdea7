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

}  // namespace Kas
