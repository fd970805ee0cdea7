#include <cstdlib>

#include "tests/app/WholeProgram.h"

namespace Kas {

/// tests/assets/stories/World.txt shows what the core can put into its 3D world.
TEST(WorldStoryTest, PeopleAmongWallsAnswerATouch) {
  WholeProgram program({.Script =
                            "until GameManager\n"
                            "expect GameKa2.GetOffscreenColorResult Color=-13566176\n"  // the person in the middle
                            "expect GameKa2.GetOffscreenColorResult Color=-16777216\n"  // no person
                            "picture stage\n"
                            "press S\n"
                            "wait 1s\n"
                            "picture split\n",
                        .Story = "tests/assets/stories/World.txt"});
  auto stage = program.GetPicture("stage"), split = program.GetPicture("split");
  auto getColor = [](const Pixels& picture, int x, int y) { return picture.GetColor(x, 719 - y); };
  constexpr uint32_t floor = 0xFF3C2C34, cloth = 0xFFDFF1F8;
  struct {
    const char* Description;
    uint32_t Actual, Expected;
  } rows[] = {{"the floor", getColor(stage, 640, 650), floor},
              {"a person before it", getColor(stage, 625, 500), cloth},
              {"the picture seen from before, moved", getColor(split, 305, 500), cloth},
              {"the floor seen from the side", getColor(split, 1100, 650), floor}};
  for (auto& row : rows)
    for (int shift : {0, 8, 16})
      EXPECT_NEAR(int(row.Actual >> shift & 255), int(row.Expected >> shift & 255), 3)
          << row.Description << " " << shift;
}

/// A room with a person in it, by day and by night, and what can be touched there.
TEST(WorldStoryTest, ARoomDarkensAtNightAndAnswersTouches) {
  WholeProgram program({.Script = "until GameManager\n"
                                  "wait 1s\npress S\nwait 1s\npress S\n"
                                  "expect GameKa2.GetOffscreenColorResult Color=-12582657\n"  // the third thing
                                  "expect GameKa2.GetOffscreenColorResult Color=-16711936\n"  // the first person
                                  "expect GameKa2.GetOffscreenColorResult Color=-16777216\n"  // a wall
                                  "picture day\n"
                                  "wait 4s\n"
                                  "picture night\n",
                        .Story = "tests/assets/stories/World.txt"});
  auto getBrightness = [](const Pixels& picture) {
    int sum = 0;
    for (size_t i = 0; i < picture.Bytes.size(); i += 4) sum += picture.Bytes[i];
    return sum / (picture.Width * picture.Height);
  };
  EXPECT_GT(getBrightness(program.GetPicture("day")), 2 * getBrightness(program.GetPicture("night")));
  EXPECT_GT(getBrightness(program.GetPicture("night")), 10);
}

/// A touch finds the thing that the player sees there, however small. A long touch shows the names of the things around
/// it.
TEST(WorldStoryTest, ARoomIsSearchedByTouch) {
  WholeProgram program({.Script =
                            "until TansakuView/Contents\nwait 1s\n"
                            "touch 305 425\nexpect Game.SelectedModelRequest Id=1\nwait 1s\n"
                            "touch 150 440\nexpect Game.SelectedModelRequest Id=2\nwait 1s\n"
                            "touch 832 400\nexpect Game.SelectedModelRequest Id=3\nwait 1s\n"
                            "touch 610 320\nexpect Game.SelectedModelRequest Id=4\nwait 1s\n"  // through the door
                            "TouchBegan 1 560 330\nexpect Game.SuperObservationRequest Enter=true\n"
                            "TouchEnded 1 560 330\n"
                            "until Tag(Clone)\nwait 0.3s\ntouch Tag(Clone)\nexpect Game.SelectedModelRequest Id=100\n",
                        .Story = "tests/assets/stories/Room.txt"});
}

/// A thing that keys have marked stays marked while a finger presses it.
TEST(WorldStoryTest, MarksStayWhileAFingerPressesThem) {
  for (bool isKa1 : {true, false}) {
    SCOPED_TRACE(isKa1);
    WholeProgram program({.Script = fmt::format("until {}TansakuView/Contents\nwait 1s\npress Left 0.1s\nwait 1s\n"
                                                "picture marked\nTouchBegan 1 640 200\nwait 0.1s\npicture pressed\n",
                                                isKa1 ? "" : "Ka2"),
                          .Story = "tests/assets/stories/Room.txt",
                          .Settings = fmt::format("GameSetting.IsKa1 = {}", isKa1)});
    auto countLitPixels = [&](const char* picture) {
      auto pixels = program.GetPicture(picture);
      int count = 0;
      for (int x = 0; x < pixels.Width; ++x)
        for (int y = 200; y < 400; ++y) count += (pixels.GetColor(x, y) & 0xFF) > 0xB8;
      return count;
    };
    EXPECT_EQ(countLitPixels("pressed"), countLitPixels("marked"));
  }
}

/// The dusk around the round light consists of a picture with a hole and of plain areas. No seam shows between them,
/// whatever the window's size.
TEST(WorldStoryTest, NoSeamShowsInTheDuskAroundTheLight) {
  for (bool isKa1 : {true, false})
    for (auto* size : {"1366x768", "1280x960"}) {
      SCOPED_TRACE(fmt::format("{} {}", isKa1, size));
      WholeProgram program({.Script = fmt::format("until {}TansakuView/Contents\nwait 1s\nTouchBegan 1 560 330\n"
                                                  "until Tag(Clone)\nwait 1s\npicture dusk\n",
                                                  isKa1 ? "" : "Ka2"),
                            .Story = "tests/assets/stories/Room.txt",
                            .Settings = fmt::format("GameSetting.IsKa1 = {}", isKa1),
                            .Size = size});
      auto dusk = program.GetPicture("dusk");
      auto getBrightness = [&](int x, int y) {
        auto color = dusk.GetColor(x, y);
        return int(color & 255) + int(color >> 8 & 255) + int(color >> 16 & 255);
      };
      for (int x = 1; x < dusk.Width - 1; ++x) {
        int seamPixels = 0;
        for (int y = 0; y < dusk.Height; ++y)
          seamPixels += std::abs(2 * getBrightness(x, y) - getBrightness(x - 1, y) - getBrightness(x + 1, y)) > 10;
        EXPECT_LT(seamPixels, dusk.Height / 3) << x;
      }
    }
}

}  // namespace Kas
