#include <map>

#include "tests/app/WholeProgram.h"

namespace Kas {

/// Returns the place with the most pixels of a colour, between two fractions of the picture's width. Places are counted
/// from the top left corner.
static std::pair<int, int> FindColor(const Pixels& picture, uint32_t color, float from, float to) {
  constexpr int cellSize = 12;
  std::map<std::pair<int, int>, int> cells;
  for (int y = 0; y < picture.Height; ++y)
    for (int x = int(from * float(picture.Width)); x < int(to * float(picture.Width)); ++x)
      if ((picture.GetColor(x, picture.Height - 1 - y) & 0xFFFFFF) == color) ++cells[{x / cellSize, y / cellSize}];
  std::pair<int, int> best;
  int highestCount = 0;
  for (auto& [cell, count] : cells)
    if (count > highestCount)
      highestCount = count, best = {cell.first * cellSize + cellSize / 2, cell.second * cellSize + cellSize / 2};
  EXPECT_GT(highestCount, 0) << "the picture contains this colour";
  return best;
}

/// The core draws the things to touch, and the front end lays touch areas over them. Whatever the window's shape, a
/// finger on a thing finds its area.
TEST(TouchedPicturesTest, TouchAreasMatchTheCoresPictureInAnyWindow) {
  struct Action {
    const char* Script;  // {0} {1} is the place with this colour, {2} an X to its left
    uint32_t Color;      // red in the lowest byte
    float From = 0, To = 1;
  };
  constexpr uint32_t lamp = 0x5AC6FF, green = 0x849A3F, bell = 0x5CA2D9, enamel = 0xDAF0F8;
  const struct {
    const char* Story;
    std::vector<Action> Actions;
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
      auto play = [&](const std::string& script) {
        return WholeProgram({.Script = "wait 4s\n" + script,
                             .Story = story,
                             .Settings = "GameSetting.IsKa1 = false",
                             .Size = size,
                             .Language = "en"});
      };
      auto screenshot = play("picture game\n").GetPicture("game");
      std::string script;
      for (auto& action : game.Actions) {
        auto [x, y] = FindColor(screenshot, action.Color, action.From, action.To);
        script += fmt::format(fmt::runtime(action.Script), x, y, x - 80) + "\n";
      }
      play(script + "until \"Won\"\n");
    }
}

/// The menu's button stands right below the last answer.
TEST(TouchedPicturesTest, AnAnswerIsTouchedUpToItsEdge) {
  for (auto* isKa1 : {"true", "false"}) {
    SCOPED_TRACE(isKa1);
    auto play = [&](const std::string& script) {
      return WholeProgram({.Script = "wait 4s\npress S\nwait 3s\n" + script,
                           .Story = "tests/assets/stories/touched/Answers.txt",
                           .Settings = fmt::format("GameSetting.IsKa1 = {}", isKa1),
                           .Language = "en"});
    };
    auto screenshot = play("picture answers\n").GetPicture("answers");
    constexpr int x = 872;  // to the right of the answer's words
    auto getColor = [&](int y) { return screenshot.GetColor(x, screenshot.Height - 1 - y); };
    int edge = 400;
    while (edge + 1 < screenshot.Height && getColor(edge + 1) == getColor(400)) ++edge;
    play(fmt::format("touch {} {}\nuntil \"Won\"\n", x, edge));
  }
}

/// A finger's cut continues to the picture's edge; the mark that keys move stays where the finger was.
TEST(TouchedPicturesTest, TheAimStaysWhereTheFingerWas) {
  constexpr uint32_t lamp = 0x5AC6FF;
  auto play = [](const std::string& script) {
    return WholeProgram({.Script = "wait 4s\n" + script,
                         .Story = "tests/assets/stories/touched/Lenses.txt",
                         .Settings = "GameSetting.IsKa1 = false",
                         .Language = "en"});
  };
  auto [x, y] = FindColor(play("picture game\n").GetPicture("game"), lamp, 0, 0.5f);
  constexpr const char* wrongLens = "press S\nwait 1s\ndrag {0} {1} {0} {2} 0.3s\nwait 3s\n";
  constexpr const char* rightLens = "press Q\nwait 1s\npress Right\nwait 0.2s\npress S\nwait 1s\npress S\n";
  play(fmt::format(fmt::runtime(wrongLens), x, y, y - 80) + "press S\nwait 2s\n" + rightLens + "until \"Won\"\n");

  // A cut at the very beginning counts for the lens that is lit. Here that is a wrong lens, and the board makes room
  // for the answer.
  auto cutScript = fmt::format("wait 2s\ndrag {0} {1} {0} {2} 0.3s\nwait 2s\npicture cut\n", x, y, y - 80);
  auto afterCut = play(cutScript).GetPicture("cut");
  EXPECT_NE(afterCut.GetColor(x, afterCut.Height - 1 - y) & 0xFFFFFF, lamp);
}

/// Pictures needn't be dragged: they can also be taken and laid down by clicks, or with a key where the mouse points. A
/// picture that already lies there makes room.
TEST(TouchedPicturesTest, PicturesAreTakenAndLaidDownByClicksAndKeys) {
  const struct {
    const char *IsKa1, *Story, *ScriptBefore, *Tray, *Gap, *ScriptAfter;
  } games[] = {{"true", "Cloth", "touch 422 608\nwait 0.5s\ntouch 304 304\nwait 0.5s\n", "270 608", "304 304",
                "press W\nwait 4s\npress S\n"},
               {"false", "Book", "", "320 589", "224 246", ""}};
  constexpr const char* inputs[] = {
      "MouseMoved 0 {0}\nwait 0.2s\npress S\nwait 0.2s\npress S\nwait 0.2s\n"
      "MouseMoved 0 {1}\nwait 0.2s\npress S\nwait 0.2s\n",
      "touch {0}\nwait 0.5s\ntouch {1}\nwait 0.5s\n",
  };
  for (auto& [isKa1, story, scriptBefore, tray, gap, scriptAfter] : games)
    for (auto* input : inputs) {
      SCOPED_TRACE(fmt::format("{} {}", story, input));
      auto script = fmt::format(fmt::runtime(input), tray, gap);
      WholeProgram({.Script = "wait 4s\n" + (scriptBefore + script) + scriptAfter + "until \"Won\"\n",
                    .Story = fmt::format("tests/assets/stories/touched/{}.txt", story),
                    .Settings = fmt::format("GameSetting.IsKa1 = {}", isKa1),
                    .Language = "en"});
    }
}

}  // namespace Kas
