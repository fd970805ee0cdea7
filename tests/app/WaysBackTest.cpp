#include "tests/app/WholeProgram.h"

namespace Kas {

/// While an evening with somebody is replayed from the gallery, every way back leads to the list, and from the log to
/// that evening.
TEST(WaysBackTest, EveryWayOutOfAReplayedEveningLeadsToTheList) {
  const struct {
    std::vector<std::string> RowsToEvening;
    std::string Button, Settings;  // Button is visible while somebody speaks
  } titles[] = {{{"Rows/Row:3", "Content/Row:6"}, "BacklogButton", ""},
                {{"Entry:6/Row", "Entry:8/Row"}, "MenuButton", "GameSetting.IsKa1 = false\n"}};
  for (auto& title : titles) {
    auto script = OpenFromTitle("Menu:3", title.RowsToEvening);
    for (auto* wayBack : {"touch BackButton", "press Z", "press Escape", "press B00"})
      script += fmt::format(R"(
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
                            wayBack, title.Button);
    WholeProgram program({.Script = script,
                          .Settings = title.Settings + "MoviePlayerView.SkipOpening = true\n",
                          .Language = "en",
                          .Profile = "1 finished\n1 played Wheelhouse\n1 gave sawa flute\n1 friend sawa\n"
                                     "1 gave anselm wool\n1 friend anselm\n\n"});
  }
}

/// A machine's menu also opens when the machine runs from the title's "Memories".
TEST(WaysBackTest, ClosingTheMenuReturnsToTheMachine) {
  const struct {
    std::vector<std::string> RowsToMachine;
    std::string Settings;
  } titles[] = {{{"Rows/Row:3", "Content/Row:4"}, ""}, {{"Entry:6/Row", "Entry:5/Row"}, "GameSetting.IsKa1 = false\n"}};
  for (auto& title : titles)
    WholeProgram({.Script = OpenFromTitle("Menu:3", title.RowsToMachine) + R"(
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
                  .Profile = "1 finished\n9 beads\n\n"});
}

}  // namespace Kas
