#include "tests/app/WholeProgram.h"

namespace Kas {

/// The core stops by itself. The next one gets what only the first start sends otherwise.
TEST(StartAgainTest, LeadsToTheTitle) {
  auto story = std::filesystem::path(testing::TempDir()) / fmt::format("stops-{}.txt", getpid());
  std::ofstream(story) << "wait 3\nsend Game.RuntimeError Reason=broken\nwait 1\n";
  WholeProgram program({.Hands = "until Answer:true\nwait 0.2s\n"
                                 "touch Answer:true\n"
                                 "expect Game.OptionRequest\n"
                                 "expect Game.SelectMenuRequest Mode=2 MenuNum=13\n",
                        .Story = story.string()});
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
