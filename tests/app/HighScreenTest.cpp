#include <algorithm>
#include <cmath>

#include "tests/app/WholeProgram.h"

namespace Kas {

/// On a phone that is held upright, a picture goes on above and below.
TEST(HighScreenTest, APictureHasNoEdgeAlsoWhenItLiesLower) {
  WholeProgram program(
      {.Hands = "wait 3s\npicture river\n", .Story = "tests/assets/stories/HighPicture.txt", .Size = "360x780"});
  auto river = program.GetPicture("river");
  auto getStep = [&](int x, int y) {
    auto above = river.GetColor(x, y), below = river.GetColor(x, y + 1);
    int step = 0;
    for (int shift : {0, 8, 16}) step = std::max(step, std::abs(int(above >> shift & 255) - int(below >> shift & 255)));
    return step;
  };
  for (int y = 1; y < 230; ++y) EXPECT_LT(getStep(5, y), 8) << "in the water, from below: " << y;
}

/// Whoever comes to the jetty with the title's menu is as large as in the picture behind: cloth hangs above them. And
/// the jetty stands in the water, not on the screen's edge.
TEST(HighScreenTest, TheTitleIsOnePicture) {
  WholeProgram program({.Hands = R"(
wait 6s
touch 180 200
wait 3s
touch 180 200
until Menu:2
wait 1s
picture title
)",
                        .Size = "360x780"});
  auto title = program.GetPicture("title");
  auto cloth = title.GetColor(307, 780 - 359), below = title.GetColor(284, 780 - 650);
  for (int shift : {0, 8, 16}) EXPECT_GT(cloth >> shift & 255, 180u) << std::hex << cloth;
  EXPECT_GT(below >> 8 & 255, 90u) << std::hex << below;
}

/// Behind an ending's card the place goes on as it was, only darker: the jetty's feet are still under water.
TEST(HighScreenTest, AnEndingsCardLeavesThePlaceWhole) {
  WholeProgram program(
      {.Hands = "wait 4s\npicture card\n", .Story = "tests/assets/stories/HighEnding.txt", .Size = "360x780"});
  auto card = program.GetPicture("card");
  auto foot = card.GetColor(284, 100), water = card.GetColor(255, 100), paper = card.GetColor(208, 780 - 438);
  EXPECT_GT(paper & 255, 200u) << "the card is there";
  for (int shift : {0, 8, 16}) EXPECT_NEAR(int(foot >> shift & 255), int(water >> shift & 255), 20) << shift;
}

/// What lies at the lower edge is touched where it's seen.
TEST(HighScreenTest, ThingsLieAtTheLowerEdge) {
  WholeProgram program({.Hands = R"(
wait 4s
picture shelf
touch 88 754
until Ka2EscapeView/Contents/Plates/ItemDetail
)",
                        .Story = "tests/assets/stories/Shelf.txt",
                        .Settings = "GameSetting.IsKa1 = false",
                        .Size = "360x780"});
  EXPECT_GT(program.GetPicture("shelf").GetColor(180, 780 - 770) & 255, 200u);  // its bright edge
}

/// The core draws the plate of a lock as large as the front end has its dials.
TEST(HighScreenTest, ALockIsLargeEnoughForFingers) {
  WholeProgram program({.Hands = R"(
wait 4s
touch 173 388
until Ka2EscapeView/Contents/Plates/NumberUi
wait 1s
picture lock
touch 345 240
while Ka2EscapeView/Contents/Plates/NumberUi
)",
                        .Story = "tests/assets/stories/Shelf.txt",
                        .Settings = "GameSetting.IsKa1 = false",
                        .Size = "360x780"});
  for (int x : {30, 330}) EXPECT_GT(program.GetPicture("lock").GetColor(x, 780 - 420) & 255, 200u) << "paper at " << x;
}

/// The pages of Tilda's exercise book lie one below the other, far beyond the usual picture.
TEST(HighScreenTest, ADrawingIsLaidWhereItsPlaceIsSeen) {
  WholeProgram program({.Hands = "wait 4s\ndrag 89 454 100 125 0.5s\nuntil Button:1\n",
                        .Story = "tests/assets/stories/HighPages.txt",
                        .Settings = "GameSetting.IsKa1 = false",
                        .Size = "360x780"});
}

}  // namespace Kas
