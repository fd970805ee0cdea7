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

}  // namespace Kas
