#include "tests/app/WholeProgram.h"

namespace Kas {

/// The core stops by itself. The next core receives the messages that are otherwise sent only at the program's start.
TEST(StartAgainTest, AStoppedCoreIsRestartedAtTheTitle) {
  auto story = std::filesystem::path(testing::TempDir()) / fmt::format("stops-{}.txt", getpid());
  std::ofstream(story) << "sprite 1 IsPoly=true Pos=0,0,960,544 Color=0xFF0000FF\nwait 3\n"
                          "send Game.FadeInfo TexNo=-1 FinalDisp=true FinalColor=0xFF000000\n"
                          "send Game.VideoInfo No=2 Volume=1\nwait 0.5\n"
                          "send Game.RuntimeError Reason=broken\nwait 1\n";
  WholeProgram program({.Script = "until Answer:true\nwait 0.2s\n"
                                  "touch Answer:true\n"
                                  "expect Game.OptionRequest\n"
                                  "expect Game.SelectMenuRequest Mode=2 MenuNum=13\n"
                                  "wait 1s\npicture again\n",
                        .Story = story.string()});
  EXPECT_EQ(program.GetPicture("again").GetColor(640, 360), 0xFF0000FF)
      << "the story is visible, not the stopped core's black screen or movie";
  std::filesystem::remove(story);
}

/// The core stops before the title's page has asked it for anything: the screen is covered, and input is locked.
TEST(StartAgainTest, ARestartIsOfferedEachTimeTheCoreStops) {
  auto story = std::filesystem::path(testing::TempDir()) / fmt::format("never-{}.txt", getpid());
  std::ofstream(story) << "send Game.RuntimeError Reason=broken\n";
  std::string script = "expect Game.LoadConfigResponse\n";
  for (std::string input : {"press Enter", "touch Answer:true", "press B01", "press S", "press Enter"})
    script += "until Answer:true\nwait 0.5s\n" + input + "\nexpect Game.LoadConfigResponse\n";
  WholeProgram program({.Script = script, .Story = story.string(), .Settings = "InitializeScene.StartUrl = TitlePage"});
  std::filesystem::remove(story);
}

}  // namespace Kas
