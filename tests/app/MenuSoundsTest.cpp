#include <regex>

#include "tests/app/WholeProgram.h"

namespace Kas {

/// In the menus behind "Memories", each step is heard once, by keys and by touch, and so is what is opened or left.
TEST(MenuSoundsTest, EachStepIsHeardOnce) {
  enum { Press = 1, Step = 5, Choice = 35 };
  const std::vector<int> expected{Choice, Press, Step, Step, Step, Choice, Press};  // two of them at the title
  const struct {
    std::string Hands, Settings;
  } titles[] = {{R"(
until TitleView
wait 3s
touch 640 360
until Menu:3
wait 1.5s
touch Menu:3
until Rows/Row:3
wait 1.5s
press Down
wait 0.5s
press Down
wait 0.5s
touch Rows/Row:3
wait 0.5s
touch Go
until Content/Row:3
wait 1.5s
press Z
until Rows/Row:3
wait 1s
)",
                 ""},
                {R"(
until Start
wait 1s
touch Start
until Menu:3
wait 1s
touch Menu:3
until Entry:6
wait 1.5s
press Down
wait 0.5s
press Down
wait 0.5s
touch Entry:6/Row
wait 0.5s
touch Go
until Entry:8
wait 2s
press Z
until Entry:6
wait 1s
)",
                 "GameSetting.IsKa1 = false\n"}};
  for (auto& title : titles) {
    WholeProgram program(
        {.Hands = title.Hands,
         .Settings = title.Settings + "MoviePlayerView.SkipOpening = true\nAudioManager.ShowDebugInfoSe = true\n"});
    auto log = program.GetLog();
    std::vector<int> sounds;
    std::regex sound("playNo:0 playNo2:([0-9]+) volume");
    for (std::sregex_iterator found(log.begin(), log.end(), sound), end; found != end; ++found)
      sounds.push_back(std::stoi((*found)[1]));
    EXPECT_EQ(sounds, expected);
  }
}

}  // namespace Kas
