#include "tests/app/WholeProgram.h"

namespace Kas {

/// Whoever comes to the jetty with the title's menu is as large as in the picture behind: cloth hangs above them.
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
                        .Size = "480x360"});
  auto title = program.GetPicture("title");
  auto cloth = title.GetColor(409, 360 - 139);
  for (int shift : {0, 8, 16}) EXPECT_GT(cloth >> shift & 255, 180u) << std::hex << cloth;
}

/// What lies at the lower edge is touched where it's seen.
TEST(HighScreenTest, ThingsLieAtTheLowerEdge) {
  WholeProgram program({.Hands = R"(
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
