#include <future>

#include "engine/Text.h"
#include "tests/app/WholeProgram.h"

namespace Kas {

/// What is shown where nobody can play.
TEST(DemonstrationTest, PlaysUpToAnAnswer) {
  WholeProgram program({.Hands = "assets/hands/Demonstration.txt",
                        .Settings = "InitializeScene.TitleSelectorEnabled = true\nGameSetting.TrialClear = true"});
  auto question = program.GetPicture("question"), prize = program.GetPicture("prize");
  constexpr uint32_t vat = 0xFF451F14, cotton = 0xFFDDEEF6;
  EXPECT_EQ(question.GetColor(1100, 720 - 232), vat);  // an answer
  EXPECT_EQ(question.GetColor(800, 720 - 660), vat);   // the speech window
  EXPECT_EQ(prize.GetColor(966, 720 - 606), cotton);   // the name of what fell out when the cord was pulled
}

/// The second title's first scenes, without its title screen.
TEST(DemonstrationTest, TheSecondTitleIsPlayedByTouch) {
  auto lines = ReadFile("assets/stories/ka2/Story.txt");
  ReplaceAll(lines, "  title hill logo\n", "");
  StoryFile story("ka2", lines);
  WholeProgram program({.Hands = "tests/assets/hands/Crossing.txt",
                        .Story = story.Path.string(),
                        .Settings = "GameSetting.IsKa1 = false\nGameSetting.TrialClear = true"});
  constexpr uint32_t deep = 0xFF484F1D, enamel = 0xFFDAF0F8;  // a plate at rest, and a chosen one
  auto question = program.GetPicture("question"), answer = program.GetPicture("answer");
  EXPECT_EQ(question.GetColor(925, 720 - 336), deep);
  EXPECT_EQ(question.GetColor(925, 720 - 416), deep);
  EXPECT_EQ(answer.GetColor(925, 720 - 336), deep);
  EXPECT_EQ(answer.GetColor(925, 720 - 416), enamel);
}

/// Two at once have saves of their own.
TEST(DemonstrationTest, PlaysByItselfWithoutADisplay) {
  auto play = [] { return std::system("env -u DISPLAY -u WAYLAND_DISPLAY kasplayer > /dev/null 2>&1"); };
  auto other = std::async(std::launch::async, play);
  EXPECT_EQ(play(), 0);
  EXPECT_EQ(other.get(), 0);
}

}  // namespace Kas
