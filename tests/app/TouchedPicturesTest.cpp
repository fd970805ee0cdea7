#include <map>

#include "tests/app/WholeProgram.h"

namespace Kas {

/// Where most of a colour is, from the upper left corner, in a part of the picture's width.
static std::pair<int, int> Find(const Pixels& picture, uint32_t color, float from, float to) {
  constexpr int cell = 12;
  std::map<std::pair<int, int>, int> cells;
  for (int y = 0; y < picture.Height; ++y)
    for (int x = int(from * float(picture.Width)); x < int(to * float(picture.Width)); ++x)
      if ((picture.GetColor(x, picture.Height - 1 - y) & 0xFFFFFF) == color) ++cells[{x / cell, y / cell}];
  std::pair<int, int> best;
  int most = 0;
  for (auto& [place, count] : cells)
    if (count > most) most = count, best = {place.first * cell + cell / 2, place.second * cell + cell / 2};
  EXPECT_GT(most, 0) << "not to be seen";
  return best;
}

/// The core draws what is touched, the front end lays the places to touch over it. Whatever the window's shape, a
/// finger on the picture finds them.
TEST(TouchedPicturesTest, WhatAGameDrawsIsTouchedWhereItIsSeen) {
  struct Deed {
    const char* Hands;  // at this place: {0}, {1}; {2} is left of it
    uint32_t Color;     // red in the lowest byte
    float From = 0, To = 1;
  };
  constexpr uint32_t lamp = 0x5AC6FF, green = 0x849A3F, bell = 0x5CA2D9, enamel = 0xDAF0F8;
  const struct {
    const char* Story;
    std::vector<Deed> Deeds;
  } games[] = {
      {"Lenses", {{"touch {0} {1}\nwait 1s", green}, {"drag {2} {1} {0} {1} 0.3s", lamp, 0, 0.5f}}},
      {"Bells", {{"touch {0} {1}", bell, 0, 0.5f}}},
      {"Drawing", {{"touch {0} {1}", lamp}}},
      {"Letters", {{"touch {0} {1}\nwait 6", enamel, 0.1f, 0.3f}, {"touch {0} {1}", enamel, 0.3f, 0.6f}}},  // quickly
  };
  for (auto& game : games)
    for (auto* size : {"1280x720", "1024x768", "1560x720"}) {
      SCOPED_TRACE(fmt::format("{} {}", game.Story, size));
      auto story = fmt::format("tests/assets/stories/touched/{}.txt", game.Story);
      auto play = [&](const std::string& hands) {
        return WholeProgram({.Hands = "wait 4s\n" + hands,
                             .Story = story,
                             .Settings = "GameSetting.IsKa1 = false",
                             .Size = size,
                             .Language = "en"});
      };
      auto seen = play("picture game\n").GetPicture("game");
      std::string hands;
      for (auto& deed : game.Deeds) {
        auto [x, y] = Find(seen, deed.Color, deed.From, deed.To);
        hands += fmt::format(fmt::runtime(deed.Hands), x, y, x - 80) + "\n";
      }
      play(hands + "until \"Won\"\n");
    }
}

/// The menu's button stands right below the last one.
TEST(TouchedPicturesTest, AnAnswerIsTouchedUpToItsEdge) {
  for (auto* title : {"true", "false"}) {
    SCOPED_TRACE(title);
    auto play = [&](const std::string& hands) {
      return WholeProgram({.Hands = "wait 4s\npress S\nwait 3s\n" + hands,
                           .Story = "tests/assets/stories/touched/Answers.txt",
                           .Settings = fmt::format("GameSetting.IsKa1 = {}", title),
                           .Language = "en"});
    };
    auto seen = play("picture answers\n").GetPicture("answers");
    constexpr int x = 872;  // behind its words
    auto getColor = [&](int y) { return seen.GetColor(x, seen.Height - 1 - y); };
    int edge = 400;
    while (edge + 1 < seen.Height && getColor(edge + 1) == getColor(400)) ++edge;
    play(fmt::format("touch {} {}\nuntil \"Won\"\n", x, edge));
  }
}

/// A finger's cut runs on to the picture's edge; the mark that keys move stays with the finger.
TEST(TouchedPicturesTest, KeysGoOnWhereAFingerHasCut) {
  constexpr uint32_t lamp = 0x5AC6FF;
  auto play = [](const std::string& hands) {
    return WholeProgram({.Hands = "wait 4s\n" + hands,
                         .Story = "tests/assets/stories/touched/Lenses.txt",
                         .Settings = "GameSetting.IsKa1 = false",
                         .Language = "en"});
  };
  auto [x, y] = Find(play("picture game\n").GetPicture("game"), lamp, 0, 0.5f);
  constexpr const char* wrongLens = "press S\nwait 1s\ndrag {0} {1} {0} {2} 0.3s\nwait 3s\n";
  constexpr const char* rightLens = "press Q\nwait 1s\npress Right\nwait 0.2s\npress S\nwait 1s\npress S\n";
  play(fmt::format(fmt::runtime(wrongLens), x, y, y - 80) + "press S\nwait 2s\n" + rightLens + "until \"Won\"\n");

  // Whoever cuts at once means the lens that is lit; here it's a wrong one, and the board makes room for the answer.
  auto cut = fmt::format("wait 2s\ndrag {0} {1} {0} {2} 0.3s\nwait 2s\npicture cut\n", x, y, y - 80);
  auto answer = play(cut).GetPicture("cut");
  EXPECT_NE(answer.GetColor(x, answer.Height - 1 - y) & 0xFFFFFF, lamp);
}

/// A picture needn't be dragged: whoever takes and lays it down by clicks, or with a key where the mouse points, comes
/// to the same end. One that lies there already makes room.
TEST(TouchedPicturesTest, PicturesAreTakenAndLaidDownByClicksAndKeys) {
  const struct {
    const char *IsKa1, *Story, *Before, *Tray, *Gap, *Tell;
  } games[] = {{"true", "Cloth", "touch 422 608\nwait 0.5s\ntouch 304 304\nwait 0.5s\n", "270 608", "304 304",
                "press W\nwait 4s\npress S\n"},
               {"false", "Book", "", "320 589", "224 246", ""}};
  constexpr const char* ways[] = {
      "MouseMoved 0 {0}\nwait 0.2s\npress S\nwait 0.2s\npress S\nwait 0.2s\n"
      "MouseMoved 0 {1}\nwait 0.2s\npress S\nwait 0.2s\n",
      "touch {0}\nwait 0.5s\ntouch {1}\nwait 0.5s\n",
  };
  for (auto& [isKa1, story, before, tray, gap, tell] : games)
    for (auto* way : ways) {
      SCOPED_TRACE(fmt::format("{} {}", story, way));
      auto hands = fmt::format(fmt::runtime(way), tray, gap);
      WholeProgram({.Hands = "wait 4s\n" + (before + hands) + tell + "until \"Won\"\n",
                    .Story = fmt::format("tests/assets/stories/touched/{}.txt", story),
                    .Settings = fmt::format("GameSetting.IsKa1 = {}", isKa1),
                    .Language = "en"});
    }
}

}  // namespace Kas
