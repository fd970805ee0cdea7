#include "tests/app/WholeProgram.h"

namespace Kas {

/// While an evening with somebody is seen again, every way back leads to the list, and from the log to that evening.
TEST(WaysBackTest, AllOfThemLeadToTheSamePlace) {
  const struct {
    std::vector<std::string> ToEvening;
    std::string Button, Settings;  // one that is there while somebody speaks
  } titles[] = {{{"Rows/Row:3", "Content/Row:6"}, "BacklogButton", ""},
                {{"Entry:6/Row", "Entry:8/Row"}, "MenuButton", "GameSetting.IsKa1 = false\n"}};
  for (auto& title : titles) {
    auto hands = OpenFromTitle("Menu:3", title.ToEvening);
    for (auto* way : {"touch BackButton", "press Z", "press Escape", "press B00"})
      hands += fmt::format(R"(
until "Watch"
wait 1.5s
touch "Watch"
until {1}
wait 1.5s
press D
until "What was said"
wait 1.5s
{0}
while "What was said"
until {1}
wait 1.5s
{0}
while {1}
)",
                           way, title.Button);
    WholeProgram program({.Hands = hands,
                          .Settings = title.Settings + "MoviePlayerView.SkipOpening = true\n",
                          .Language = "en",
                          .Kept = "1 finished\n1 played Wheelhouse\n1 gave sawa flute\n1 friend sawa\n"
                                  "1 gave anselm wool\n1 friend anselm\n\n"});
  }
}

/// Machines have one in the memories, too.
TEST(WaysBackTest, AMachinesMenuLeadsBackToIt) {
  const struct {
    std::vector<std::string> ToMachine;
    std::string Settings;
  } titles[] = {{{"Rows/Row:3", "Content/Row:4"}, ""}, {{"Entry:6/Row", "Entry:5/Row"}, "GameSetting.IsKa1 = false\n"}};
  for (auto& title : titles)
    WholeProgram({.Hands = OpenFromTitle("Menu:3", title.ToMachine) + R"(
until "Go on"
wait 1.5s
touch "Go on"
until "Take back"
wait 1s
press A
until "Gifts"
wait 1.5s
press Escape
until "Take back"
)",
                  .Settings = title.Settings + "MoviePlayerView.SkipOpening = true\n",
                  .Language = "en",
                  .Kept = "1 finished\n9 beads\n\n"});
}

}  // namespace Kas
