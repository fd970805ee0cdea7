#include "tests/app/WholeProgram.h"

namespace Kas {

/// While an evening with somebody is seen again, every way back leads to the list, and from the log to that evening.
TEST(WaysBackTest, AllOfThemLeadToTheSamePlace) {
  struct Title {
    std::string ToList, Settings;
  };
  const Title titles[] = {{R"(
until TitleView
wait 3s
touch 640 360
until Menu:3
wait 1.5s
touch Menu:3
until Rows/Row:3
wait 1.5s
touch Rows/Row:3
wait 0.3s
touch Go
until Content/Row:6
wait 1.5s
touch Content/Row:6
wait 0.3s
touch Go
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
touch Entry:6/Row
wait 0.5s
touch Go
until Entry:8
wait 2s
touch Entry:8/Row
wait 0.5s
touch Go
)",
                           "GameSetting.IsKa1 = false\n"}};
  for (auto& title : titles) {
    auto hands = title.ToList;
    for (auto* way : {"touch BackButton", "press Z", "press Escape", "press B00"})
      hands += fmt::format(R"(
until "Watch"
wait 1.5s
touch "Watch"
until MenuButton
wait 1.5s
press D
until "What was said"
wait 1.5s
{0}
while "What was said"
until MenuButton
wait 1.5s
{0}
while MenuButton
)",
                           way);
    WholeProgram program({.Hands = hands,
                          .Settings = title.Settings + "MoviePlayerView.SkipOpening = true\n",
                          .Language = "en",
                          .Kept = "1 finished\n1 played Wheelhouse\n1 gave sawa flute\n1 friend sawa\n"
                                  "1 gave anselm wool\n1 friend anselm\n\n"});
  }
}

}  // namespace Kas
