#include "tests/app/WholeProgram.h"

namespace Kas {

/// In a movie, a question, a game and the book, the window gets another size and loses the focus, the program is
/// paused, and the pad is unplugged while it is held. Each time, the player continues where they were.
TEST(InterruptionsTest, TheGameContinuesWhereItWas) {
  StoryFile story("ka1", R"(
scene Film
  room river
  gain light
  say toku | Look. | ほら。 | 看。
  movie 2
  choose
    * Game | One | 一 | 一
    * Game | Two | 二 | 二
scene Game
  debate
    * right light
    * say toku | It was [very dark] | [真っ暗]だった | [很暗]
  say toku | It wasn't. | ちがう。 | 不是。
  wait 1000
)");
  constexpr auto interruption = R"(
size 1024 768
PadDown 12
wait 5
PadGone
FocusLost
Paused
wait 0.5s
Resumed
FocusGained
size 2400 1080
wait 0.5s
)";
  WholeProgram program({.Script = fmt::format(R"(
until MenuButton
press S until MoviePlayerView/Contents
wait 0.5s
{0}
while MoviePlayerView/Contents
until choice:2
wait 2s
{0}
touch choice:2
until HelpView/Contents
wait 1s
press S
while HelpView/Contents
wait 1s
{0}
press A until Sheet/Threads
wait 1s
{0}
touch Sheet/Threads
until Button:0
wait 1s
press Z
until Sheet/Threads
wait 1s
press Z
while Sheet/Threads
wait 1s
picture game
)",
                                              interruption),
                        .Story = story.Path.string()});
  auto game = program.GetPicture("game");
  EXPECT_EQ(game.Width, 2400);
  EXPECT_EQ(game.Height, 1080);
}

}  // namespace Kas
