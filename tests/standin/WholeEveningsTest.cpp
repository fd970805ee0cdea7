#include <fmt/ranges.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <limits>
#include <random>
#include <set>
#include <sstream>

#include "engine/Text.h"
#include "engine/assets/PackFileSystem.h"
#include "engine/graphics/Pixels.h"
#include "protocol/game/Adventure.h"
#include "protocol/game/Link.h"
#include "standin/Kept.h"
#include "standin/Script.h"
#include "tests/standin/Player.h"

namespace Kas::Standin {

/// Touches everything in each room until the story lets go, and leaves the pages that stay.
static int Explore(Player& player, const Game::UpdateFrame& frame, int& touched) {
  using enum Game::KaCtrl;
  constexpr int begin = 3, things = 40, isOpen = 20, helps = 5;
  if (frame.Ka1HsSystemGuideFra.IsActive || int(frame.Ka2Help.Mode) == helps) return int(CtrlPause);
  if (frame.ScriptCtr.BriefingState == 2) player.Add(Game::UpdateBriefingRequest{.Selected = begin});
  if (frame.UpdateResult.Mode == 6) return int(CtrlMenuEnter);
  bool sells = frame.Ka2AdvVending.Mode == decltype(frame.Ka2AdvVending.Mode)::EVendingStateMain;
  if (int(frame.Lotterbox.Mode) == isOpen || sells) return int(CtrlMenuBack);
  if (!LooksAround(player.IsKa1 ? frame.ScriptData.SpfFlg : frame.Ka2ScriptData.SpfFlg)) return -1;
  player.Add(Game::SelectedModelRequest{.Id = touched++ % things});
  return touched % things == 0 ? int(CtrlLeaveArea) : 0;
}

/// A whole evening. Games are won as developers can, rooms are looked through.
static Strings PlayEvening(const std::string& title, std::deque<int> choices) {
  Player player(std::move(choices));
  player.IsKa1 = title == "ka1";
  player.WinsGames = true;
  player.PlayGame = [&, touched = 0](auto& frame) mutable { return Explore(player, frame, touched); };
  player.Play(ReadStory(title));
  return player.Seen;
}

/// Whoever has only buttons comes to an ending, too, past everything that the core draws itself. The menu is opened on
/// the way now and then.
TEST(WholeEveningsTest, BothEveningsAreReadToTheirEndsWithAController) {
  using enum Game::KaCtrl;
  for (std::string title : {"ka1", "ka2"}) {
    Player player;
    player.IsKa1 = title == "ka1";
    player.HasScreens = false;
    player.WinsGames = true;
    bool hasEnded = false;
    player.PlayGame = [&, touched = 0, presses = 0](auto& frame) mutable {
      constexpr Game::KaCtrl buttons[] = {CtrlMessNext, CtrlMessNext, CtrlMenuDown, CtrlMenuEnter};
      constexpr int openMenu = 101;
      hasEnded = std::any_of(player.Seen.begin(), player.Seen.end(),
                             [](auto& seen) { return seen.starts_with("ending-") && !seen.ends_with("seen"); });
      if (hasEnded) player.Add(Game::TerminateRequest{});
      if (frame.IsMenuOpend) return int(CtrlMenuBack);
      using Part = decltype(frame.Ka2HsSequence.Mode);
      if (frame.Ka2HsSequence.Mode == Part::ESequence_Type_Title) return int(CtrlMenuEnter);
      int control = Explore(player, frame, touched);
      if (control >= 0) return control;
      return int(++presses % openMenu == 0 ? CtrlMenuBack : buttons[size_t(presses) % std::size(buttons)]);
    };
    player.Play(ReadStory(title));
    EXPECT_TRUE(hasEnded) << title << " ends at " << fmt::format("{}", fmt::join(player.Seen, " "));
    EXPECT_LT(player.HighestPicture, 200);  // however long the evening: others have the numbers above
  }
}

/// In a game, opens the menu, and in it one row after the other. From wherever that leads, one button leads back into
/// the game. Gives the pages of the front end that were asked for, or the row where it ended.
static std::set<std::string> TryEachRow(const std::string& title, const std::string& story) {
  using enum Game::KaCtrl;
  constexpr int pause = 8, help = 30, far = 8;
  std::set<std::string> pages;
  Player player({}, {}, [&](const std::string& url) {
    pages.insert(url);
    return Game::SaveDataSelectRequest{};
  });
  player.IsKa1 = title == "ka1";
  player.HasScreens = false;
  player.LastTouch = {.X = 700, .Y = 130};  // on a row, as screens for aiming tell it all the time
  std::set<std::u16string> tried;
  int time = 0, down = 0, back = 0;
  bool isOver = false;
  player.PlayGame = [&](const Game::UpdateFrame& frame) {
    if (++time % pause != 0) return 0;
    if (time < help * pause) return int(CtrlMessNext);
    if (!frame.IsMenuOpend) {
      if (isOver) player.Add(Game::TerminateRequest{});
      down = int(tried.size());
      back = 0;
      return int(CtrlShowHandbook);
    }
    if (back > far) {
      pages = {fmt::format("stuck in row {}", tried.size())};
      player.Add(Game::TerminateRequest{});
    }
    if (back > 0) return ++back, int(CtrlMenuBack);
    if (down-- > 0) return int(CtrlMenuDown);
    back = 1;
    isOver = !tried.insert(player.ChosenRow).second;
    return int(isOver ? CtrlMenuBack : CtrlMenuEnter);
  };
  player.Play(story);
  if (!isOver) pages.insert(player.Seen.empty() ? "no end" : player.Seen.back());
  return pages;
}

/// Each room and game of both evenings, as if it were the first.
TEST(WholeEveningsTest, AControllerOpensAndLeavesAllOfTheMenuInEachGame) {
  constexpr std::string_view games[] = {"walk", "look", "pick", "debate", "spell", "panels", "beat", "ride"};
  const std::set<std::string> pages{"QuitPage", "SaveDataSelectPage", "SaveDataSelectPage?mode=save", "SettingsPage"};
  for (std::string title : {"ka1", "ka2"}) {
    auto archive = ReadStory(title);
    std::istringstream lines(archive);
    std::string room, game;
    int count = 0;
    for (std::string line; std::getline(lines, line);) {
      if (!game.empty() && line.starts_with("    ")) {
        game += line + "\n";
        continue;
      }
      if (!game.empty()) {
        SCOPED_TRACE(title + game.substr(0, game.find('\n')));
        EXPECT_EQ(TryEachRow(title, "=== Game.txt\nscene Game\n" + room + "\n" + game + "  wait 1000\n" + archive),
                  pages);
        ++count;
      }
      game.clear();
      if (line.starts_with("  room ")) room = line;
      auto word = line.substr(0, 2) == "  " ? line.substr(2, line.find(' ', 2) - 2) : "";
      if (std::find(std::begin(games), std::end(games), word) != std::end(games)) game = line + "\n";
    }
    EXPECT_GT(count, 5);
  }
}

/// Ten days that end in a room of their own if everybody has only rested.
static std::string ReadTenDays() {
  std::string tables = ReadFile("assets/stories/ka1/Tables.txt"), ends = "table season-ends\n";
  tables.insert(tables.find(ends) + ends.size(), "rested rest 50 last-words | Everybody is wide awake.\n");
  return "=== Main.txt\nscene Start\n  chapter 8 25\n  room river\n  open season river nao\n  room over\n  wait "
         "tap\n=== "
         "Tables.txt\n" +
         tables;
}

/// Sends everybody to rest: each day begins with the last row, and with yes.
static int RestAllDay(int frame) {
  using enum Game::KaCtrl;
  constexpr int pause = 10;
  constexpr Game::KaCtrl day[] = {CtrlMessNext, CtrlMenuBack,  CtrlMessNext, CtrlMenuBack, CtrlMenuEnter,
                                  CtrlMenuUp,   CtrlMenuEnter, CtrlMenuUp,   CtrlMenuEnter};
  return frame % pause == 0 ? int(day[size_t(frame / pause) % std::size(day)]) : 0;
}

TEST(WholeEveningsTest, TheTenDaysPassWithAController) {
  Player player;
  player.HasScreens = false;
  player.PlayGame = [&, frames = 0](auto&) mutable {
    if (std::count(player.Seen.begin(), player.Seen.end(), "over") > 0) player.Add(Game::TerminateRequest{});
    return RestAllDay(++frames);
  };
  player.Play(ReadTenDays());
  EXPECT_EQ(player.Seen.back(), "over");
}

/// Beyond the game's picture, a wide screen would flicker. The next day begins only after the evening.
TEST(WholeEveningsTest, TheCampStaysFromPageToPage) {
  using enum Game::KaCtrl;
  enum { Home, Tasks, Making, Return = 4 };
  constexpr int main = 5, asking = 6, work = 1, make = 2, bank = 2;
  Player player;
  int gaps = 0, made = 0;
  bool hasReturned = false;
  std::set<std::u16string> days;  // as the home's picture tells them
  player.Touch = [&](const Game::UpdateFrame& frame) {
    gaps += made > 0 && frame.ScriptCtr.GameMode == 0;
    if (made > 0 && player.IsSeen("season") && !player.GameText.empty()) days.insert(player.GameText);
  };
  player.PlayGame = [&, frames = 0](const Game::UpdateFrame& frame) mutable {
    auto& survival = frame.UpdateSurvival;
    int page = survival.Target, mode = survival.Mode.empty() ? 0 : survival.Mode[size_t(page)];
    hasReturned |= page == Return;
    if (hasReturned || ++frames > 1000) player.Add(Game::TerminateRequest{});
    if (frame.Ka1HsSystemGuideFra.IsActive) return int(CtrlPause);
    if (page == Tasks && mode == asking) return int(CtrlMenuEnter);
    if (mode != main) return int(CtrlMessNext);
    if (page == Home) player.Add(Game::SurVivalActionSelectRequest{.Select = made > 0 ? work : make});
    if (page == Tasks) player.Add(Game::SurvivalActionSettingRequest{.Spot = Game::Survival::Spot(bank)});
    made += page == Making;
    return int(page == Making ? CtrlMenuBack : page == Tasks ? CtrlObservingEye : CtrlMessNext);
  };
  player.Play(ReadTenDays());
  EXPECT_TRUE(made > 0 && hasReturned);
  EXPECT_EQ(gaps, 0);
  EXPECT_EQ(days.size(), 1u);
}

/// The pole would stay bare for a controller, whose menu is a list.
TEST(WholeEveningsTest, ClothsHangWhereNoMenuDoes) {
  for (int made : {0, 2, 12})
    for (bool hasScreens : {false, true}) {
      Player player;
      player.HasScreens = hasScreens;
      bool isSeen = false;
      player.PlayGame = [&, frames = 0](auto&) mutable {
        isSeen |= player.IsSeen("season-cloth");
        if (++frames > 200) player.Add(Game::TerminateRequest{});
        return RestAllDay(frames);
      };
      auto story = ReadTenDays();
      story.insert(story.find("  open season"), fmt::format("  set \"game has fair\" {}\n", made));
      player.Play(story);
      EXPECT_EQ(isSeen, made > 0 && !hasScreens) << made;
    }
}

/// As on the page that others see: it isn't pale without a word of why.
TEST(WholeEveningsTest, TheNinthClothIsOfferedOnceEightHang) {
  using enum Game::KaCtrl;
  constexpr int pause = 20;
  for (int made : {0, 7, 8}) {
    Player player;
    player.HasScreens = false;
    std::u16string rows;
    player.PlayGame = [&, frames = 0, isMaking = false](auto&) mutable {
      if (!rows.empty()) player.Add(Game::TerminateRequest{});
      if (++frames % pause != 0) return 0;
      if (isMaking) return rows = player.ChosenRow, 0;  // each has a colour of its own
      if (player.ChosenRow.empty()) return int(CtrlMessNext);
      isMaking = player.ChosenRow == u"Make";
      return int(isMaking ? CtrlMenuEnter : CtrlMenuDown);
    };
    auto story = ReadTenDays();
    story.insert(story.find("  open season"), fmt::format("  set \"game has fair\" {}\n", made));
    player.Play(story);
    EXPECT_NE(rows.find(u"市の布"), rows.npos);
    EXPECT_EQ(rows.find(u"九枚めの布") != rows.npos, made == 8) << made;
  }
}

TEST(WholeEveningsTest, WhoeverIsTiredIsSeenToRest) {
  using enum Game::KaCtrl;
  constexpr int pause = 20;
  for (int strength : {0, 30}) {
    Player player;
    player.HasScreens = false;
    std::u16string row;
    player.PlayGame = [&, frames = 0](auto&) mutable {
      bool isAtWork = player.ChosenRow.starts_with(u"nao");
      if (isAtWork) row = player.ChosenRow;
      if (isAtWork || ++frames > 1000) player.Add(Game::TerminateRequest{});
      if (frames % pause != 0) return 0;
      return int(player.ChosenRow.empty() ? CtrlMessNext : CtrlMenuEnter);
    };
    auto story = ReadTenDays();
    constexpr const char* day = "  set \"game day\" 2\n  set \"game at nao\" 2\n  set \"game strength nao\" {}\n";
    story.insert(story.find("  open season"), fmt::format(day, strength));
    player.Play(story);
    EXPECT_TRUE(row.ends_with(strength > 0 ? u"川べり" : u"休む")) << strength;
  }
}

/// With a controller as well as on the pages: not only once another day has passed. Whoever closes the program at these
/// words comes to them again.
TEST(WholeEveningsTest, WhoeverMakesTheLastClothHearsOfItAtOnce) {
  using enum Game::KaCtrl;
  constexpr int pause = 20, goOn = 1;
  auto story = ReadTenDays();
  std::string stores = "  set \"game has fair\" 7\n";
  for (auto goods : {"cloth", "thread", "ash", "indigo"}) stores += fmt::format("  set \"game has {}\" 2\n", goods);
  story.insert(story.find("  open season"), stores);
  for (bool isAgain : {false, true}) {
    Player player({goOn});
    player.HasScreens = isAgain;
    player.KeepsFile = !isAgain;
    bool hasHeard = false;
    player.PlayGame = [&, frames = 0, presses = 0](auto&) mutable {
      hasHeard |= player.Speech.starts_with(u"That’senough");
      if (hasHeard || ++frames > 1000) player.Add(Game::TerminateRequest{});
      if (frames % pause != 0) return 0;
      constexpr Game::KaCtrl make[] = {CtrlMenuEnter, CtrlMenuEnter, CtrlMenuBack};
      if (presses > 0) return presses < int(std::size(make)) ? int(make[presses++]) : 0;
      if (player.ChosenRow.empty()) return int(CtrlMessNext);
      if (player.ChosenRow != u"Make") return int(CtrlMenuDown);
      return int(make[presses++]);
    };
    player.Play(story);
    EXPECT_TRUE(hasHeard) << isAgain;
  }
}

/// As everywhere, and not only by what hangs on the pole, or by the last row. So it does before the Reading.
TEST(WholeEveningsTest, TheMenusButtonOpensItOnPagesToo) {
  using enum Game::KaCtrl;
  constexpr int main = 5, choosing = 2;
  auto tenDays = ReadTenDays(), reading = tenDays;
  reading.replace(reading.find("open season river nao"), 21, "open briefing");
  for (auto& story : {tenDays, reading})
    for (bool hasScreens : {true, false}) {
      Player player;
      player.HasScreens = hasScreens;
      bool isOpen = false, canSave = false;
      player.PlayGame = [&, frames = 0](const Game::UpdateFrame& frame) mutable {
        auto& modes = frame.UpdateSurvival.Mode;
        bool isThere = (!modes.empty() && modes[0] == main) || frame.ScriptCtr.BriefingState == choosing ||
                       !player.ChosenRow.empty();
        isOpen |= frame.IsMenuOpend;
        canSave = frame.CanSave;
        if (isOpen || ++frames > 1000) player.Add(Game::TerminateRequest{});
        if (frame.Ka1HsSystemGuideFra.IsActive) return int(CtrlPause);
        return int(isThere ? CtrlShowHandbook : CtrlMessNext);
      };
      player.Play(story);
      EXPECT_TRUE(isOpen) << hasScreens << story.substr(0, 100);
      EXPECT_TRUE(canSave);
    }
}

/// Whoever leaves during the last words comes to them again.
TEST(WholeEveningsTest, TenDaysAreGoneOnWithUntilTheyAreOver) {
  for (std::string leavesAt : {"river", "last-words", "over"}) {
    SCOPED_TRACE(leavesAt);
    Player player;
    player.HasScreens = false;
    player.KeepsFile = true;
    player.PlayGame = [&, frames = 0](const Game::UpdateFrame& frame) mutable {
      constexpr int firstDay = 100;
      bool isThere = frames > firstDay && std::count(player.Seen.begin(), player.Seen.end(), leavesAt) > 0;
      if (isThere && frame.IsMenuOpend) player.Add(Game::TerminateRequest{});
      return isThere ? int(Game::KaCtrl::CtrlShowHandbook) : RestAllDay(++frames);
    };
    player.Play(ReadTenDays());
    EXPECT_EQ(std::count(player.Seen.begin(), player.Seen.end(), "it never ends"), 0);

    Player again;
    again.PlayGame = [&](const Game::UpdateFrame& frame) {
      if (frame.ScriptCtr.GameMode > 0) again.Add(Game::TerminateRequest{});
      return -1;
    };
    again.Play(ReadTenDays());
    EXPECT_EQ(std::ranges::count(again.Seen, "3 answers"), leavesAt != "over");
  }
}

/// Nobody loses the ten days that they left by only looking, or with a single answer.
TEST(WholeEveningsTest, TenDaysThatWereLeftAreKeptUntilTheyAreGivenUp) {
  enum { Anew = 2, Leave, Keep = 1, Replace };
  auto play = [](std::deque<int> choices, bool hasScreens = true) {
    Player player(std::move(choices));
    player.HasScreens = hasScreens;
    player.KeepsFile = hasScreens;
    player.PlayGame = [&](const Game::UpdateFrame& frame) {
      constexpr int main = 5;
      auto& modes = frame.UpdateSurvival.Mode;
      bool isAtHome = !modes.empty() && modes[0] == main;
      if (isAtHome || std::count(player.Seen.begin(), player.Seen.end(), "over") > 0)
        player.Add(Game::TerminateRequest{});
      bool isToClose = frame.Ka1HsSystemGuideFra.IsActive || !player.ChosenRow.empty();
      return isToClose ? int(Game::KaCtrl::CtrlMenuBack) : -1;
    };
    player.Play(ReadTenDays());
    return player.Seen;
  };
  play({});  // until the first morning
  EXPECT_EQ(play({Leave}), (Strings{"river", "3 answers", "over"}));
  EXPECT_EQ(play({Anew, Keep, Leave}), (Strings{"river", "3 answers", "2 answers", "3 answers", "over"}));
  EXPECT_EQ(play({Anew, Replace}), (Strings{"river", "3 answers", "2 answers"}));
  EXPECT_EQ(play({}, false), (Strings{"river", "over"})) << "a pad's button leads back, too";
}

/// What is said to somebody who has played these scenes, and then wants to go.
static std::u16string TryToLeave(const std::string& archive, const std::vector<std::string>& played,
                                 const std::string& leave) {
  Player player;
  std::u16string answer;
  player.PlayGame = [&, frames = 0](auto&) mutable {
    constexpr int longEnough = 90;
    if (std::count(player.Seen.begin(), player.Seen.end(), "door") == 0) return -1;
    if (++frames < longEnough) return 0;
    answer = player.Speech;
    player.Add(Game::TerminateRequest{});
    return 0;
  };
  std::string story = "=== Game.txt\nscene Game\n";
  for (auto& scene : played) story += "  call " + scene + "\n";
  player.Play(story + "  room door\n  call " + leave + "\n  wait 1000\n" + archive);
  return answer;
}

/// Whoever can't go yet isn't left to touch everything: each thing that is missing has words of its own.
TEST(WholeEveningsTest, WhoeverLeavesTooEarlyHearsWhatIsStillToBeSeen) {
  auto archive = ReadStory("ka1");
  std::istringstream lines(archive);
  std::vector<std::string> wanted;
  int count = 0;
  for (std::string line; std::getline(lines, line);) {
    std::istringstream words(line);
    std::vector<std::string> parts(std::istream_iterator<std::string>(words), {});
    if (parts.size() > 2 && parts[1] == "until") wanted.assign(parts.begin() + 2, parts.end());
    bool isWayOut = parts.size() > 2 && parts[0] == "*" && parts[2] == "leave";
    if (!isWayOut || wanted.empty()) continue;
    std::set<std::u16string> answers;
    for (auto& missing : wanted) {
      auto others = wanted;
      std::erase(others, missing);
      answers.insert(TryToLeave(archive, others, parts[1]));
    }
    EXPECT_EQ(answers.size(), wanted.size()) << line;
    EXPECT_FALSE(answers.contains(u""));
    wanted.clear();
    ++count;
  }
  EXPECT_EQ(count, 2);
}

/// Wherever one comes from.
TEST(WholeEveningsTest, EveryChapterBeginsWithItsMusic) {
  for (std::string title : {"ka1", "ka2"}) {
    std::ifstream story("assets/stories/" + title + "/Story.txt");
    int count = 0;
    for (std::string line, next; std::getline(story, line);) {
      if (!line.starts_with("  chapter ")) continue;
      while (std::getline(story, next) && (next.starts_with("  fade ") || next.starts_with("  announce "))) {
      }
      EXPECT_TRUE(next.starts_with("  music ")) << title << line;
      ++count;
    }
    EXPECT_GT(count, 5);
  }
}

/// Nothing is cut off by the edge of its own picture.
TEST(WholeEveningsTest, WhoeverStandsBeforeWhatMovesIsWhole) {
  auto packs = std::filesystem::read_symlink("/proc/self/exe").replace_filename("packs");
  int count = 0;
  for (std::string title : {"ka1", "ka2"}) {
    PackFileSystem all(packs / title / ("android-" + title + "-all.tp"));
    std::istringstream lines(ReadStory(title));
    for (std::string line; std::getline(lines, line);) {
      std::istringstream words(line);
      std::string word, room, name, x, y, motion;
      words >> word >> room >> name >> x >> y >> motion;
      bool isGround = x == "-210";  // from edge to edge
      if (word != "living" || !motion.empty() || isGround) continue;
      auto bundle = PackFileSystem::FromMemory(all.ReadAllBytes("Android/" + title + "/data/all/cg/" + name + ".ab"));
      auto picture = Pixels::Decode(bundle.ReadAllBytes(name + ".png"));
      int edge = 0;
      for (int i = 0; i < picture.Width; ++i) edge |= picture.At(i, 0)[3] | picture.At(i, picture.Height - 1)[3];
      for (int i = 0; i < picture.Height; ++i) edge |= picture.At(0, i)[3] | picture.At(picture.Width - 1, i)[3];
      EXPECT_EQ(edge, 0) << name;
      ++count;
    }
  }
  EXPECT_GT(count, 0);
}

/// From the menu, nothing is there yet.
TEST(WholeEveningsTest, EachEveningToSeeAgainBeginsInARoom) {
  for (auto* title : {"ka1", "ka2"}) {
    Script script(ReadStory(title));
    for (auto* row : script.GetRows("evenings")) {
      if (row->Arguments.size() > 2) continue;  // it names the room itself
      auto line = script.Find(row->Get(1), *row);
      while (script.Lines[line].Command != "say" && script.Lines[line].Command != "room") ++line;
      EXPECT_EQ(script.Lines[line].Command, "room") << title << " " << row->Get(0);
    }
  }
}

/// Otherwise all lamps burn again without a word, and one doesn't know why.
TEST(WholeEveningsTest, WhoeverLosesAGameHearsThatItBeginsAgain) {
  const std::set<std::string> games{"beat", "debate", "panels", "spell"};
  auto isLate = [](const Line& piece) { return std::ranges::find(piece.Arguments, "late") != piece.Arguments.end(); };
  for (auto* title : {"ka1", "ka2"}) {
    Script script(ReadStory(title));
    for (auto& line : script.Lines) {
      if (!games.contains(line.Command)) continue;
      EXPECT_TRUE(std::ranges::any_of(line.Options, isLate)) << title << ", line " << line.Number;
    }
  }
}

/// Otherwise a finger that meant it gets the wall behind, which reaches a little further than it is seen.
TEST(WholeEveningsTest, WhatPeopleForgotOnABenchIsTouchedWhereverItIsSeen) {
  constexpr float toRadians = 3.14159265f / 180, wide = 16 / 9.f;
  Script script(ReadStory("ka2"));
  auto& cabin = script.Rooms.at("car-cabin");
  const Room::Camera* camera = nullptr;
  int count = 0;
  for (auto& line : script.Lines) {
    auto place = Split(line.Get(0), '/');
    if (line.Command == "room")
      camera = place[0] == "car-cabin" ? &cabin.Cameras.at(std::string(place.at(1))) : nullptr;
    if (line.Command != "look" || !camera) continue;
    for (auto* name : {"bench-far-4", "bench-near-1", "bench-near-2", "bench-near-4"}) {
      auto ahead = camera->Target - camera->Eye, way = cabin.Find(name)->Middle - camera->Eye;
      float turn = std::remainder(std::atan2(way.X, way.Z) - std::atan2(ahead.X, ahead.Z), 360 * toRadians);
      if (std::abs(turn) > std::atan(wide * std::tan(camera->Degrees / 2 * toRadians))) continue;
      auto& things = line.Options;
      EXPECT_TRUE(std::any_of(things.begin(), things.end(), [&](auto& thing) { return thing.Get(1) == name; }))
          << name << " in line " << line.Number;
      ++count;
    }
  }
  EXPECT_GT(count, 3);
}

TEST(WholeEveningsTest, AnEndingTellsWhichOnesWereSeen) {
  Player player({1, 2});
  player.Play(R"(
scene Ask
  choose
    * Cloth | Cloth
    * Thread | Thread
scene Cloth
  card the-cloth
  end
scene Thread
  card the-thread
  end
)");
  EXPECT_EQ(player.Seen, (Strings{"2 answers", "the-cloth", "ending-seen", "ending-unseen", "2 answers", "the-thread",
                                  "ending-seen", "2 answers"}));
}

/// The words behind the first one tell what is new at the title, also to whoever has closed the program at its card.
TEST(WholeEveningsTest, WhoeverClosesTheProgramAtACardHasSeenTheEnding) {
  constexpr int goOn = 1, newStory = 2;
  auto file = GetStoryFile(getpid(), ".kept");
  std::u16string heard;
  for (int button : {newStory, goOn}) {
    Player player;
    player.KeepsFile = true;
    player.TitleButton = button;
    player.PlayGame = [&, frames = 0](auto&) mutable {
      constexpr int pause = 60;
      heard = player.Speech;
      if (button == newStory ? player.IsSeen("ending-seen") : !heard.empty()) player.Add(Game::TerminateRequest{});
      return int(++frames % pause == 0 ? Game::KaCtrl::CtrlMessNext : Game::KaCtrl::CtrlSquare);
    };
    player.Play(R"(
title river
scene Cloth
  autosave
  card the-cloth
  if finished Over
  say | There is more.
scene Over
  end
)");
    EXPECT_TRUE(Kept(file).Get("finished"));
  }
  EXPECT_FALSE(heard.empty());
  std::filesystem::remove(file);
}

TEST(WholeEveningsTest, AllEndingsAreReached) {
  struct Evening {
    const char* Title;
    std::deque<int> Choices;
    const char *Ending, *Next;  // it starts anew
  };
  const Evening evenings[] = {{"ka1", {1, 1, 1, 2, 3, 3, 1}, "river-dyed", "3 answers"},
                              {"ka1", {1, 1, 1, 2, 3, 3, 2}, "river-plain", "3 answers"},
                              {"ka2", {1, 1, 2, 3, 1}, "sill", "4 answers"},
                              {"ka2", {2, 1, 2, 3, 3, 2}, "hut-home", "4 answers"}};
  for (auto& [title, choices, ending, next] : evenings) {
    auto seen = PlayEvening(title, choices);
    EXPECT_NE(std::find(seen.begin(), seen.end(), ending), seen.end()) << ending;
    EXPECT_EQ(seen.back(), next);
  }
}

/// Plays on from where the last run has ended, or from the beginning, for so many frames or until the story begins
/// anew.
static void PlayOn(Player& player, const std::string& title, int frames) {
  constexpr int goOn = 1, newStory = 2;
  bool isNew = Kept(GetStoryFile(getpid(), ".kept")).GetNewestSave().empty();
  player.IsKa1 = title == "ka1";
  player.KeepsFile = player.WinsGames = true;
  player.TitleButton = isNew ? newStory : goOn;
  player.Ka2TitleRow = 3 - player.TitleButton;
  player.PlayGame = [&, touched = 0](auto& frame) mutable {
    if (--frames == 0) player.Add(Game::TerminateRequest{});
    return Explore(player, frame, touched);
  };
  player.Play(ReadStory(title));
}

/// Nothing that was found or won is gone, nor is it there twice.
TEST(WholeEveningsTest, WhoeverClosesTheProgramAgainAndAgainComesToTheSameEnd) {
  constexpr int shortest = 5, longest = 150, whole = std::numeric_limits<int>::max();
  std::minstd_rand random(1u + unsigned(GTEST_FLAG_GET(random_seed)));  // other runs with --gtest_random_seed=2
  for (auto& [title, choices, ending] :
       {std::tuple<std::string, std::deque<int>, std::string>{"ka1", {1, 1, 1, 2, 3, 3, 1}, "card ending-cloth"},
        {"ka2", {2, 1, 2, 3, 3, 2}, "card ending-cup"}}) {
    std::vector<std::string> names{"beads", "finished", ending};
    Script script(ReadStory(title));
    for (auto* game : script.GetRows("result")) names.push_back("best " + game->Arguments[0]);
    auto takeReached = [&] {
      auto file = GetStoryFile(getpid(), ".kept");
      std::vector<int> values;
      for (auto& name : names) values.push_back(Kept(file).Get(name));
      std::filesystem::remove(file);
      return values;
    };
    Player first(choices);
    PlayOn(first, title, whole);
    auto reached = takeReached();
    EXPECT_GT(reached[0], 0);
    EXPECT_EQ(reached[2], 1);

    int parts = 0;
    for (bool isOver = false; !isOver && parts < 300; ++parts) {
      Player next({}, {}, [](auto) { return Game::SaveDataSelectRequest(); });
      next.Known = first.Given;
      PlayOn(next, title, shortest + int(random() % longest));
      isOver = Kept(GetStoryFile(getpid(), ".kept")).Get("finished");
    }
    EXPECT_EQ(takeReached(), reached) << title << " in " << parts << " parts";
  }
}

}  // namespace Kas::Standin
