#include <future>

#include "engine/Text.h"
#include "tests/app/WholeProgram.h"

namespace Kas {

/// The demonstration, which plays by itself if there is no display.
TEST(DemonstrationTest, PlaysUpToAnAnswer) {
  WholeProgram program({.Script = "assets/scripts/Demonstration.txt",
                        .Settings = "InitializeScene.TitleSelectorEnabled = true\nGameSetting.TrialClear = true"});
  auto question = program.GetPicture("question"), prize = program.GetPicture("prize");
  constexpr uint32_t vat = 0xFF451F14, cotton = 0xFFDDEEF6;
  EXPECT_EQ(question.GetColor(1100, 720 - 232), vat);  // an answer
  EXPECT_EQ(question.GetColor(800, 720 - 660), vat);   // the message window
  EXPECT_EQ(prize.GetColor(966, 720 - 606), cotton);   // the prize's name, after the cord was pulled
}

/// Title 2's first scenes, without its title screen.
TEST(DemonstrationTest, Title2IsPlayedByTouch) {
  auto lines = ReadFile("assets/stories/ka2/Story.txt");
  ReplaceAll(lines, "  title hill logo\n", "");
  StoryFile story("ka2", lines);
  WholeProgram program({.Script = "tests/assets/scripts/Crossing.txt",
                        .Story = story.Path.string(),
                        .Settings = "GameSetting.IsKa1 = false\nGameSetting.TrialClear = true"});
  constexpr uint32_t deep = 0xFF484F1D, enamel = 0xFFDAF0F8;  // a plate at rest, and a chosen plate
  auto question = program.GetPicture("question"), answer = program.GetPicture("answer");
  EXPECT_EQ(question.GetColor(925, 720 - 336), deep);
  EXPECT_EQ(question.GetColor(925, 720 - 416), deep);
  EXPECT_EQ(answer.GetColor(925, 720 - 336), deep);
  EXPECT_EQ(answer.GetColor(925, 720 - 416), enamel);
}

/// Two copies that run at once have separate saves.
TEST(DemonstrationTest, PlaysByItselfWithoutADisplay) {
  auto play = [] { return std::system("env -u DISPLAY -u WAYLAND_DISPLAY kasplayer > /dev/null 2>&1"); };
  auto otherRun = std::async(std::launch::async, play);
  EXPECT_EQ(play(), 0);
  EXPECT_EQ(otherRun.get(), 0);
}

}  // namespace Kas
