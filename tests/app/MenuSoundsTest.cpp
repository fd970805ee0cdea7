#include <regex>

#include "tests/app/WholeProgram.h"

namespace Kas {

/// In the menus behind "Memories", each step plays one sound, by keys and by touch, and so does opening or leaving a
/// menu.
TEST(MenuSoundsTest, EachStepIsHeardOnce) {
  enum { Press = 1, Step = 5, Choice = 35 };
  const std::vector<int> expected{Choice, Press, Step, Step, Step, Choice, Press};  // the first two at the title
  const struct {
    std::string Row, NextRow, Settings;
  } titles[] = {{"Rows/Row:3", "Content/Row:3", ""}, {"Entry:6/Row", "Entry:8/Row", "GameSetting.IsKa1 = false\n"}};
  for (auto& title : titles) {
    auto script = fmt::format(R"(
until {0}
wait 1.5s
press Down
wait 0.5s
press Down
wait 0.5s
touch {0}
wait 0.5s
touch Go
until {1}
wait 1.5s
press Z
until {0}
wait 1s
)",
                              title.Row, title.NextRow);
    WholeProgram program(
        {.Script = OpenFromTitle("Menu:3") + script,
         .Settings = title.Settings + "MoviePlayerView.SkipOpening = true\nAudioManager.ShowDebugInfoSe = true\n"});
    auto log = program.GetLog();
    std::vector<int> sounds;
    std::regex pattern("playNo:0 playNo2:([0-9]+) volume");
    for (std::sregex_iterator match(log.begin(), log.end(), pattern), end; match != end; ++match)
      sounds.push_back(std::stoi((*match)[1]));
    EXPECT_EQ(sounds, expected);
  }
}

}  // namespace Kas
