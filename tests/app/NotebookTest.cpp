#include "tests/app/WholeProgram.h"

namespace Kas {

/// Title 2's handbook and the core have to agree on the mode of each page. Afterwards, the story goes on.
TEST(NotebookTest, IsReadByTouchAndByKeys) {
  StoryFile story("ka2",
                  "scene Steps\n  room cabin\n  gain lamp\n  gain cups\n  say marit | The lamp again. | 灯り。 | 燈。\n"
                  "  say marit | Good evening. | こんばんは。 | 晚安。\n  on control 28 Steps\n  wait 1000\n");
  WholeProgram program({.Script = R"(
until MenuButton
wait 3s
press S
wait 1s
touch MenuButton
until Sheet/Tickets
wait 1s
touch Sheet/Tickets
until Button:1
wait 1.2s
press Down
press Down
expect GameKa2.Ka2KotodamaViewRequest Select=true SelectId=5
wait 0.3s
press Enter
until DetailWidget/OpenedLeaf
wait 1s
picture ticket
press Z
until ListWidget/List
wait 1s
press Z
until Sheet/System
wait 1s
touch Sheet/System
until Rows/Settings
wait 1s
touch Rows/Settings
until Music/More
wait 1s
touch Music/More
expect GameKa2.Ka2OptionRequest BgmVol=1
press Z
until Rows/Settings
wait 1s
press Z
until Sheet/System
wait 1s
press Z
while Ka2PocketbookView/Contents
wait 1s
press S
until MenuButton
picture story
)",
                        .Story = story.Path.string(),
                        .Settings = "GameSetting.IsKa1 = false"});
  constexpr uint32_t orange = 0xFF638FEE;
  EXPECT_EQ(program.GetPicture("ticket").GetColor(84, 720 - 400), orange);  // the opened ticket, on the left
}

/// From a room that is being searched, the player can go elsewhere by the map, and comes back to it. Later the story
/// asks for a clue. A touch on the help's text doesn't close the help.
TEST(NotebookTest, TravelsByMapAndHandsOverClues) {
  constexpr struct {
    const char *Name, *Help, *Room, *Place, *PlaceName, *Clue, *ClueName, *OtherClue;
  } titles[] = {
      {"ka1", "HelpView", "blue-dyehouse/cloth", "landing", "渡し場", "steps", "九つの足音", "light"},
      {"ka2", "Ka2HelpView", "car-wheelhouse/window", "upper-stop", "上の駅", "halt", "閉じた中の駅", "lamp"}};
  for (auto& title : titles) {
    SCOPED_TRACE(title.Name);
    StoryFile story(title.Name, fmt::format(R"(
scene Room
  room {}
  gain {}
  gain {}
  look
    * Elsewhere @{}
    * right leave
  present
    * right {}
    * Wrong
  say | The right one.
  wait 1000
scene Elsewhere
  say | Elsewhere.
  back
scene Wrong
  say | The wrong one.
  back
)",
                                            title.Room, title.OtherClue, title.Clue, title.Place, title.Clue));
    WholeProgram program({.Script = fmt::format(R"(
until {0}/Contents
wait 1.2s
touch HelpText
wait 1s
touch Switch
until Header
press Escape
while {0}/Contents
wait 1s
touch HangingMenuButton
until Sheet/Map
wait 1s
touch Sheet/Map
until "{1}"
wait 1.5s
touch "{1}"
wait 1s
touch "行く"
until MenuButton
press S until HangingMenuButton
wait 1s
touch "出る"
until Take
wait 1.5s
touch Take
until MenuButton
press S until Take
wait 1.5s
touch "{2}"
wait 0.5s
touch Take
until MenuButton
press S
wait 2s
while Take
)",
                                                title.Help, title.PlaceName, title.ClueName),
                          .Story = story.Path.string(),
                          .Settings = fmt::format("GameSetting.IsKa1 = {}", title.Name == std::string("ka1"))});
  }
}

/// On a ride along the hill, the player can choose a stop on the map, too, and the car goes there. The stop where it
/// stands can't be chosen.
TEST(NotebookTest, TheMapSendsTheCarToAStop) {
  StoryFile story("ka2", R"(
scene Below
  room slope
  gain lamp
  ride upper-stop
    * right lower-town
    * Wrong upper-stop
  present
    * right lamp
scene Wrong
  say | Nobody is here.
  back
)");
  WholeProgram program({.Script = R"(
until Ka2HelpView/Contents
wait 1.2s
press Escape
while Ka2HelpView/Contents
until HangingMenuButton
wait 1s
touch HangingMenuButton
until Sheet/Map
wait 1s
touch Sheet/Map
until "下の町"
wait 1.5s
touch "上の駅"
wait 1s
touch "行く"
wait 1s
touch "下の町"
wait 1s
touch "行く"
while Sheet/Map
wait 5s
press S
until Take
)",
                        .Story = story.Path.string(),
                        .Settings = "GameSetting.IsKa1 = false"});
}

/// Between two pages, the notebook's background covers the room. The picture of the thing that somebody speaks of is
/// back once the notebook is closed.
TEST(NotebookTest, LiesOverTheRoomUntilItIsClosed) {
  StoryFile story("ka2", R"(
scene Room
  room car-cabin/down
  look lock | 1954
    * right 1954 door-down
    * Lens ct-lens
scene Lens
  say marit | A lens. | レンズ。 | 鏡片。
  back
)");
  WholeProgram program({.Script = R"(
until Ka2HelpView/Contents
wait 1.2s
press Escape
while Ka2HelpView/Contents
wait 1s
touch Item:0
until MenuButton
wait 1s
picture before
touch MenuButton
until Sheet/Map
wait 1s
touch Sheet/Map
wait 9
picture between
wait 1s
press Z
until Sheet/Map
wait 1s
press Z
until MenuButton
wait 1s
picture after
)",
                        .Story = story.Path.string(),
                        .Settings = "GameSetting.IsKa1 = false"});
  constexpr int x = 420, y = 300;  // on the plate behind the lens
  auto plate = program.GetPicture("before").GetColor(x, y);
  EXPECT_EQ(plate, 0xFFDAF0F8);
  EXPECT_EQ(program.GetPicture("after").GetColor(x, y), plate);
  auto background = program.GetPicture("between").GetColor(x, y);
  EXPECT_GT(background >> 16 & 0xFF, background >> 8 & 0xFF) << "the notebook's violet covers the green car";
}

/// However early the player goes back from a page, the next page opens.
TEST(NotebookTest, ClosingAPageWhileItOpensBlocksNoOther) {
  StoryFile story(
      "ka2", "scene Steps\n  room cabin\n  gain lamp\n  say marit | The lamp again. | 灯り。 | 燈。\n  go Steps\n");
  std::string script = "until MenuButton\nwait 1s\n";
  for (auto* page : {"Map", "Tickets", "People", "Gifts", "Rules", "Matchbox", "System", "Log"})
    for (int frames : {1, 16, 40})
      script += fmt::format(
          "press Escape until MenuButton\npress A until Sheet/Tickets\nwait 0.8s\ntouch Sheet/{}\nwait {}\n"
          "press Escape\nwait 3\npress Escape\nwait 1.2s\n",
          page, frames);
  WholeProgram program({.Script = script + "press Escape until MenuButton\npress A until Sheet/Tickets\nwait 1s\n"
                                           "touch Sheet/Tickets\nuntil Button:0\n",
                        .Story = story.Path.string(),
                        .Settings = "GameSetting.IsKa1 = false"});
}

/// Title 1's pages close as soon as their back button is touched: the core has to follow.
TEST(NotebookTest, TheCoreFollowsWhenATouchLeavesAPage) {
  StoryFile story("ka1", "scene Steps\n  room river\n  gain steps\n  say toku | Nine. | 九つ。 | 九。\n  go Steps\n");
  std::string script = "until MenuButton\nwait 1s\n";
  for (auto* page : {"Threads", "Gifts", "People"})
    for (int frames : {8, 11, 14, 17})
      script += fmt::format(
          "press Z until MenuButton\npress A until Sheet/Threads\nwait 0.8s\ntouch Sheet/{}\nwait {}\n"
          "touch 82 66\nwait 1s\nuntil Book/Sheet\n",
          page, frames);
  WholeProgram program({.Script = script, .Story = story.Path.string()});
}

}  // namespace Kas
