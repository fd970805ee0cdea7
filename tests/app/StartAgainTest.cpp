#include "tests/app/WholeProgram.h"

namespace Kas {

/// The core stops by itself. The next one gets what only the first start sends otherwise.
TEST(StartAgainTest, LeadsToTheTitle) {
  auto story = std::filesystem::path(testing::TempDir()) / fmt::format("stops-{}.txt", getpid());
  std::ofstream(story) << "sprite 1 IsPoly=true Pos=0,0,960,544 Color=0xFF0000FF\nwait 3\n"
                          "send Game.FadeInfo TexNo=-1 FinalDisp=true FinalColor=0xFF000000\n"
                          "send Game.VideoInfo No=2 Volume=1\nwait 0.5\n"
                          "send Game.RuntimeError Reason=broken\nwait 1\n";
  WholeProgram program({.Hands = "until Answer:true\nwait 0.2s\n"
                                 "touch Answer:true\n"
                                 "expect Game.OptionRequest\n"
                                 "expect Game.SelectMenuRequest Mode=2 MenuNum=13\n"
                                 "wait 1s\npicture again\n",
                        .Story = story.string()});
  EXPECT_EQ(program.GetPicture("again").GetColor(640, 360), 0xFF0000FF) << "it had ended in the dark, in a film";
  std::filesystem::remove(story);
}

/// It stops before the title's page has asked it for anything: the screen is covered, input locked.
TEST(StartAgainTest, IsOfferedAgainAndAgain) {
  auto story = std::filesystem::path(testing::TempDir()) / fmt::format("never-{}.txt", getpid());
  std::ofstream(story) << "send Game.RuntimeError Reason=broken\n";
  std::string hands = "expect Game.LoadConfigResponse\n";
  for (std::string press : {"press Enter", "touch Answer:true", "press B01", "press S", "press Enter"})
    hands += "until Answer:true\nwait 0.5s\n" + press + "\nexpect Game.LoadConfigResponse\n";
  WholeProgram program({.Hands = hands, .Story = story.string(), .Settings = "InitializeScene.StartUrl = TitlePage"});
  std::filesystem::remove(story);
}

}  // namespace Kas
