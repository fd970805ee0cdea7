#include "tests/app/WholeProgram.h"

namespace Kas {

/// While an evening with somebody is seen again, every way back leads to the list, and from the log to that evening.
TEST(WaysBackTest, AllOfThemLeadToTheSamePlace) {
  const struct {
    std::vector<std::string> ToEvening;
    std::string Settings;
  } titles[] = {{{"Rows/Row:3", "Content/Row:6"}, ""}, {{"Entry:6/Row", "Entry:8/Row"}, "GameSetting.IsKa1 = false\n"}};
  for (auto& title : titles) {
    auto hands = OpenFromTitle("Menu:3", title.ToEvening);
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
