#include <fmt/format.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "engine/assets/Files.h"

namespace Kas {

/// Runs the program from a shell, as far as the title.
class TerminalTest : public testing::Test {
 protected:
  TerminalTest() { std::filesystem::create_directories(folder_); }
  ~TerminalTest() override { std::filesystem::remove_all(folder_); }

  /// In the commands, `play` starts the program.
  int Run(const std::string& commands, const std::string& script = "") {
    std::filesystem::remove(folder_ / "title.png");
    std::ofstream(folder_ / "script") << "until StartButton\ntouch StartButton\nuntil TitleView\npicture title\n"
                                      << script;
    return std::system(fmt::format("cd {0}; export XDG_DATA_HOME={0}\n"
                                   "play() {{ exec kasplayer --offscreen --script script --pictures .; }}\n{1}",
                                   folder_.string(), commands)
                           .c_str());
  }

  const std::filesystem::path folder_ =
      std::filesystem::path(testing::TempDir()) / fmt::format("terminal-{}", getpid());
};

TEST_F(TerminalTest, AnUnwritableLogDoesNoHarm) {
  for (std::string log : {"2>/dev/full", "2>&-", "2>&1 | head -c 1 >/dev/null"}) {
    EXPECT_EQ(Run("play " + log), 0) << log;
    EXPECT_TRUE(std::filesystem::exists(folder_ / "title.png")) << log;
    EXPECT_EQ(ReadFile(folder_ / "kasplayer/savedata.qc"), "QC\1") << log;  // without any log lines
  }
}

TEST_F(TerminalTest, TheGameIsSavedWhenItIsClosed) {
  std::signal(SIGHUP, SIG_DFL);  // the tests may have been started with it ignored, which the game would inherit
  EXPECT_EQ(Run("play 2>log &\n"
                "until [ -e title.png ]; do kill -0 $! || exit; sleep 0.1; done\n"
                "kill -HUP $!; wait $!",
                "until Goodbye"),
            0);
  EXPECT_NE(ReadFile(folder_ / "log").find("Send ApplicationQuit"), std::string::npos);
}

}  // namespace Kas
