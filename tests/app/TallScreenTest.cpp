#include "tests/app/WholeProgram.h"

namespace Kas {

/// The people who come to the jetty with the title's menu have the scale of the picture behind them: there is cloth
/// above their heads.
TEST(TallScreenTest, PeopleAtTheTitleAreScaledWithTheirBackground) {
  WholeProgram program({.Script = R"(
wait 6s
touch 180 200
wait 3s
touch 180 200
until Menu:2
wait 1s
picture title
)",
                        .Size = "480x360"});
  auto title = program.GetPicture("title");
  auto cloth = title.GetColor(409, 360 - 139);
  for (int shift : {0, 8, 16}) EXPECT_GT(cloth >> shift & 255, 180u) << std::hex << cloth;
}

/// A thing at the bottom edge is touched where it's seen.
TEST(TallScreenTest, TheShelfIsSeenAndTouchedAtTheLowerEdge) {
  WholeProgram program({.Script = R"(
wait 4s
picture shelf
touch 117 325
until Ka2EscapeView/Contents/ItemDetail
)",
                        .Story = "tests/assets/stories/Shelf.txt",
                        .Settings = "GameSetting.IsKa1 = false",
                        .Size = "480x360"});
  EXPECT_GT(program.GetPicture("shelf").GetColor(240, 360 - 347) & 255, 200u);  // its bright edge
}

}  // namespace Kas
