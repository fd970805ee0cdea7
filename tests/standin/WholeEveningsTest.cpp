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
#include "standin/Profile.h"
#include "standin/Script.h"
#include "tests/standin/Player.h"

namespace Kas::Standin {

/// Touches everything in each room until the search is over, and leaves pages that don't close by themselves.
static int Explore(Player& player, const Game::UpdateFrame& frame, int& touched) {
  using enum Game::KaCtrl;
  constexpr int beginRow = 3, things = 40, drumOpen = 20, helpOpen = 5;
  if (frame.Ka1HsSystemGuideFra.IsActive || int(frame.Ka2Help.Mode) == helpOpen) return int(CtrlPause);
  if (frame.ScriptCtr.BriefingState == 2) player.Add(Game::UpdateBriefingRequest{.Selected = beginRow});
  if (frame.UpdateResult.Mode == 6) return int(CtrlMenuEnter);
  bool isVending = frame.Ka2AdvVending.Mode == decltype(frame.Ka2AdvVending.Mode)::EVendingStateMain;
  if (int(frame.Lotterbox.Mode) == drumOpen || isVending) return int(CtrlMenuBack);
  if (!IsLookingAround(player.IsKa1 ? frame.ScriptData.SpfFlg : frame.Ka2ScriptData.SpfFlg)) return -1;
  player.Add(Game::SelectedModelRequest{.Id = touched++ % things});
  return touched % things == 0 ? int(CtrlLeaveArea) : 0;
}

/// Plays a whole evening. Games are won by the developers' switch, rooms are searched.
static Strings PlayEvening(const std::string& title, std::deque<int> choices) {
  Player player(std::move(choices));
  player.IsKa1 = title == "ka1";
  player.WinsGames = true;
  player.ChooseControl = [&, touched = 0](auto& frame) mutable { return Explore(player, frame, touched); };
  player.Play(ReadStory(title));
  return player.Seen;
}

/// A player with only buttons comes to an ending, too, through everything that the core draws itself. They open the
/// menu on the way now and then.
TEST(WholeEveningsTest, BothEveningsAreReadToTheirEndsWithAController) {
  using enum Game::KaCtrl;
  for (std::string title : {"ka1", "ka2"}) {
    Player player;
    player.IsKa1 = title == "ka1";
    player.HasScreens = false;
    player.WinsGames = true;
    bool hasEnded = false;
    player.ChooseControl = [&, touched = 0, presses = 0](auto& frame) mutable {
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
    EXPECT_LT(player.HighestPicture, 200);  // however long the evening is: higher numbers belong to others
  }
}

/// Opens the menu in a game, and each of its rows in turn. From wherever a row leads, one button leads back into the
/// game. Returns the pages of the front end that the core requested, or the row where it got stuck.
static std::set<std::string> TryEachRow(const std::string& title, const std::string& story) {
  using enum Game::KaCtrl;
  constexpr int pause = 8, helpPresses = 30, mostBackPresses = 8;
  std::set<std::string> pages;
  Player player({}, {}, [&](const std::string& url) {
    pages.insert(url);
    return Game::SaveDataSelectRequest{};
  });
  player.IsKa1 = title == "ka1";
  player.HasScreens = false;
  player.LastTouch = {.X = 700, .Y = 130};  // on a row, as screens for aiming report it all the time
  std::set<std::u16string> triedRows;
  int frames = 0, rowsToGoDown = 0, backPresses = 0;
  bool isOver = false;
  player.ChooseControl = [&](const Game::UpdateFrame& frame) {
    if (++frames % pause != 0) return 0;
    if (frames < helpPresses * pause) return int(CtrlMessNext);
    if (!frame.IsMenuOpend) {
      if (isOver) player.Add(Game::TerminateRequest{});
      rowsToGoDown = int(triedRows.size());
      backPresses = 0;
      return int(CtrlShowHandbook);
    }
    if (backPresses > mostBackPresses) {
      pages = {fmt::format("stuck in row {}", triedRows.size())};
      player.Add(Game::TerminateRequest{});
    }
    if (backPresses > 0) return ++backPresses, int(CtrlMenuBack);
    if (rowsToGoDown-- > 0) return int(CtrlMenuDown);
    backPresses = 1;
    isOver = !triedRows.insert(player.ChosenRow).second;
    return int(isOver ? CtrlMenuBack : CtrlMenuEnter);
  };
  player.Play(story);
  if (!isOver) pages.insert(player.Seen.empty() ? "no end" : player.Seen.back());
  return pages;
}

/// Each room and game of both evenings is played as if it were the first.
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

/// Returns a story of the camp, which ends in a room of its own if everybody has only rested.
static std::string ReadTenDays() {
  std::string tables = ReadFile("assets/stories/ka1/Tables.txt"), tableHeader = "table season-ends\n";
  tables.insert(tables.find(tableHeader) + tableHeader.size(),
                "rested rest 50 last-words | Everybody is wide awake.\n");
  return "=== Main.txt\nscene Start\n  chapter 8 25\n  room river\n  open season river nao\n  room over\n  wait "
         "tap\n=== "
         "Tables.txt\n" +
         tables;
}

/// Returns the control that a player with a controller presses in this frame to send everybody to rest: each day begins
/// with the last row, and with yes.
static int RestAllDay(int frame) {
  using enum Game::KaCtrl;
  constexpr int pause = 10;
  constexpr Game::KaCtrl day[] = {CtrlMessNext, CtrlMenuBack,  CtrlMessNext, CtrlMenuBack, CtrlMenuEnter,
                                  CtrlMenuUp,   CtrlMenuEnter, CtrlMenuUp,   CtrlMenuEnter};
  return frame % pause == 0 ? int(day[size_t(frame / pause) % std::size(day)]) : 0;
}

TEST(WholeEveningsTest, TheCampIsPlayedWithAController) {
  Player player;
  player.HasScreens = false;
  player.ChooseControl = [&, frames = 0](auto&) mutable {
    if (std::count(player.Seen.begin(), player.Seen.end(), "over") > 0) player.Add(Game::TerminateRequest{});
    return RestAllDay(++frames);
  };
  player.Play(ReadTenDays());
  EXPECT_EQ(player.Seen.back(), "over");
}

/// If the camp's mode ended between two pages, a wide screen would flicker next to the game's picture. The next day
/// begins only after the evening.
TEST(WholeEveningsTest, TheCampsPictureNeverFlickersBetweenPages) {
  using enum Game::KaCtrl;
  enum { Home, Tasks, Making, Return = 4 };
  constexpr int main = 5, asking = 6, work = 1, make = 2, bank = 2;
  Player player;
  int gapFrames = 0, makingFrames = 0;
  bool hasReturned = false;
  std::set<std::u16string> days;  // as the home's picture shows them
  player.OnFrame = [&](const Game::UpdateFrame& frame) {
    gapFrames += makingFrames > 0 && frame.ScriptCtr.GameMode == 0;
    if (makingFrames > 0 && player.IsSeen("season") && !player.GameText.empty()) days.insert(player.GameText);
  };
  player.ChooseControl = [&, frames = 0](const Game::UpdateFrame& frame) mutable {
    auto& survival = frame.UpdateSurvival;
    int page = survival.Target, mode = survival.Mode.empty() ? 0 : survival.Mode[size_t(page)];
    hasReturned |= page == Return;
    if (hasReturned || ++frames > 1000) player.Add(Game::TerminateRequest{});
    if (frame.Ka1HsSystemGuideFra.IsActive) return int(CtrlPause);
    if (page == Tasks && mode == asking) return int(CtrlMenuEnter);
    if (mode != main) return int(CtrlMessNext);
    if (page == Home) player.Add(Game::SurVivalActionSelectRequest{.Select = makingFrames > 0 ? work : make});
    if (page == Tasks) player.Add(Game::SurvivalActionSettingRequest{.Spot = Game::Survival::Spot(bank)});
    makingFrames += page == Making;
    return int(page == Making ? CtrlMenuBack : page == Tasks ? CtrlObservingEye : CtrlMessNext);
  };
  player.Play(ReadTenDays());
  EXPECT_TRUE(makingFrames > 0 && hasReturned);
  EXPECT_EQ(gapFrames, 0);
  EXPECT_EQ(days.size(), 1u);
}

/// With a controller, the menu is a list, so the pole would stay bare.
TEST(WholeEveningsTest, WithAControllerFinishedClothsHangOnThePole) {
  for (int clothCount : {0, 2, 12})
    for (bool hasScreens : {false, true}) {
      Player player;
      player.HasScreens = hasScreens;
      bool isSeen = false;
      player.ChooseControl = [&, frames = 0](auto&) mutable {
        isSeen |= player.IsSeen("season-cloth");
        if (++frames > 200) player.Add(Game::TerminateRequest{});
        return RestAllDay(frames);
      };
      auto story = ReadTenDays();
      story.insert(story.find("  open season"), fmt::format("  set \"game has fair\" {}\n", clothCount));
      player.Play(story);
      EXPECT_EQ(isSeen, clothCount > 0 && !hasScreens) << clothCount;
    }
}

/// As on the front end's page, the ninth cloth isn't listed earlier: it would be pale without a reason.
TEST(WholeEveningsTest, TheNinthClothIsOfferedOnceEightHang) {
  using enum Game::KaCtrl;
  constexpr int pause = 20;
  for (int clothCount : {0, 7, 8}) {
    Player player;
    player.HasScreens = false;
    std::u16string rows;
    player.ChooseControl = [&, frames = 0, isMaking = false](auto&) mutable {
      if (!rows.empty()) player.Add(Game::TerminateRequest{});
      if (++frames % pause != 0) return 0;
      if (isMaking) return rows = player.ChosenRow, 0;  // all rows: each has a colour of its own
      if (player.ChosenRow.empty()) return int(CtrlMessNext);
      isMaking = player.ChosenRow == u"Make";
      return int(isMaking ? CtrlMenuEnter : CtrlMenuDown);
    };
    auto story = ReadTenDays();
    story.insert(story.find("  open season"), fmt::format("  set \"game has fair\" {}\n", clothCount));
    player.Play(story);
    EXPECT_NE(rows.find(u"市の布"), rows.npos);
    EXPECT_EQ(rows.find(u"九枚めの布") != rows.npos, clothCount == 8) << clothCount;
  }
}

TEST(WholeEveningsTest, TiredPeopleAreShownAtRest) {
  using enum Game::KaCtrl;
  constexpr int pause = 20;
  for (int strength : {0, 30}) {
    Player player;
    player.HasScreens = false;
    std::u16string row;
    player.ChooseControl = [&, frames = 0](auto&) mutable {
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

/// The player is told at once, with a controller and on the pages, not only on the next day. After a restart during
/// these words, they come again.
TEST(WholeEveningsTest, TheLastClothIsAnnouncedAtOnce) {
  using enum Game::KaCtrl;
  constexpr int pause = 20, continueDays = 1;
  auto story = ReadTenDays();
  std::string stores = "  set \"game has fair\" 7\n";
  for (auto goods : {"cloth", "thread", "ash", "indigo"}) stores += fmt::format("  set \"game has {}\" 2\n", goods);
  story.insert(story.find("  open season"), stores);
  for (bool isSecondRun : {false, true}) {
    Player player({continueDays});
    player.HasScreens = isSecondRun;
    player.KeepsProfile = !isSecondRun;
    bool hasHeard = false;
    player.ChooseControl = [&, frames = 0, presses = 0](auto&) mutable {
      hasHeard |= player.Speech.starts_with(u"That’senough");
      if (hasHeard || ++frames > 1000) player.Add(Game::TerminateRequest{});
      if (frames % pause != 0) return 0;
      constexpr Game::KaCtrl makeControls[] = {CtrlMenuEnter, CtrlMenuEnter, CtrlMenuBack};
      if (presses > 0) return presses < int(std::size(makeControls)) ? int(makeControls[presses++]) : 0;
      if (player.ChosenRow.empty()) return int(CtrlMessNext);
      if (player.ChosenRow != u"Make") return int(CtrlMenuDown);
      return int(makeControls[presses++]);
    };
    player.Play(story);
    EXPECT_TRUE(hasHeard) << isSecondRun;
  }
}

/// The menu's button works on the camp's pages as everywhere, not only the entry on the pole, or the last row. The same
/// goes for the page before the Reading.
TEST(WholeEveningsTest, TheMenuButtonWorksOnPagesToo) {
  using enum Game::KaCtrl;
  constexpr int main = 5, choosing = 2;
  auto tenDays = ReadTenDays(), reading = tenDays;
  reading.replace(reading.find("open season river nao"), 21, "open briefing");
  for (auto& story : {tenDays, reading})
    for (bool hasScreens : {true, false}) {
      Player player;
      player.HasScreens = hasScreens;
      bool isOpen = false, canSave = false;
      player.ChooseControl = [&, frames = 0](const Game::UpdateFrame& frame) mutable {
        auto& modes = frame.UpdateSurvival.Mode;
        bool isOnPage = (!modes.empty() && modes[0] == main) || frame.ScriptCtr.BriefingState == choosing ||
                        !player.ChosenRow.empty();
        isOpen |= frame.IsMenuOpend;
        canSave = frame.CanSave;
        if (isOpen || ++frames > 1000) player.Add(Game::TerminateRequest{});
        if (frame.Ka1HsSystemGuideFra.IsActive) return int(CtrlPause);
        return int(isOnPage ? CtrlShowHandbook : CtrlMessNext);
      };
      player.Play(story);
      EXPECT_TRUE(isOpen) << hasScreens << story.substr(0, 100);
      EXPECT_TRUE(canSave);
    }
}

/// A player who leaves during the last words returns to them.
TEST(WholeEveningsTest, TheCampCanBeContinuedUntilItIsOver) {
  for (std::string lastPicture : {"river", "last-words", "over"}) {
    SCOPED_TRACE(lastPicture);
    Player player;
    player.HasScreens = false;
    player.KeepsProfile = true;
    player.ChooseControl = [&, frames = 0](const Game::UpdateFrame& frame) mutable {
      constexpr int firstDay = 100;
      bool isAtLastPicture = frames > firstDay && std::count(player.Seen.begin(), player.Seen.end(), lastPicture) > 0;
      if (isAtLastPicture && frame.IsMenuOpend) player.Add(Game::TerminateRequest{});
      return isAtLastPicture ? int(Game::KaCtrl::CtrlShowHandbook) : RestAllDay(++frames);
    };
    player.Play(ReadTenDays());
    EXPECT_EQ(std::count(player.Seen.begin(), player.Seen.end(), "it never ends"), 0);

    Player second;
    second.ChooseControl = [&](const Game::UpdateFrame& frame) {
      if (frame.ScriptCtr.GameMode > 0) second.Add(Game::TerminateRequest{});
      return -1;
    };
    second.Play(ReadTenDays());
    EXPECT_EQ(std::ranges::count(second.Seen, "3 answers"), lastPicture != "over");
  }
}

/// A player doesn't lose an unfinished camp by only looking, or with a single answer.
TEST(WholeEveningsTest, AnUnfinishedCampIsKeptUntilItIsGivenUp) {
  enum { Anew = 2, Leave, Keep = 1, Replace };
  auto play = [](std::deque<int> choices, bool hasScreens = true) {
    Player player(std::move(choices));
    player.HasScreens = hasScreens;
    player.KeepsProfile = hasScreens;
    player.ChooseControl = [&](const Game::UpdateFrame& frame) {
      constexpr int main = 5;
      auto& modes = frame.UpdateSurvival.Mode;
      bool isAtHome = !modes.empty() && modes[0] == main;
      if (isAtHome || std::count(player.Seen.begin(), player.Seen.end(), "over") > 0)
        player.Add(Game::TerminateRequest{});
      bool canGoBack = frame.Ka1HsSystemGuideFra.IsActive || !player.ChosenRow.empty();
      return canGoBack ? int(Game::KaCtrl::CtrlMenuBack) : -1;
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

/// Returns the words for a player who has played these scenes, and then wants to leave.
static std::u16string TryToLeave(const std::string& archive, const std::vector<std::string>& played,
                                 const std::string& leave) {
  Player player;
  std::u16string answer;
  player.ChooseControl = [&, frames = 0](auto&) mutable {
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

/// A player who can't leave yet isn't left to touch everything: there are words for each thing that is missing.
TEST(WholeEveningsTest, LeavingTooEarlyTellsWhatIsMissing) {
  auto archive = ReadStory("ka1");
  std::istringstream lines(archive);
  std::vector<std::string> neededScenes;
  int count = 0;
  for (std::string line; std::getline(lines, line);) {
    std::istringstream words(line);
    std::vector<std::string> parts(std::istream_iterator<std::string>(words), {});
    if (parts.size() > 2 && parts[1] == "until") neededScenes.assign(parts.begin() + 2, parts.end());
    bool isWayOut = parts.size() > 2 && parts[0] == "*" && parts[2] == "leave";
    if (!isWayOut || neededScenes.empty()) continue;
    std::set<std::u16string> answers;
    for (auto& missing : neededScenes) {
      auto others = neededScenes;
      std::erase(others, missing);
      answers.insert(TryToLeave(archive, others, parts[1]));
    }
    EXPECT_EQ(answers.size(), neededScenes.size()) << line;
    EXPECT_FALSE(answers.contains(u""));
    neededScenes.clear();
    ++count;
  }
  EXPECT_EQ(count, 2);
}

/// The same music plays wherever the player comes from.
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

/// The picture of a person in front of moving things must not cut anything off at its edge.
TEST(WholeEveningsTest, NoPersonsPictureIsCutOffAtItsEdge) {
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

/// An evening that is opened from the menu has no room yet.
TEST(WholeEveningsTest, EachReplayedEveningBeginsInARoom) {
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

/// Without these words, the player would see all lamps lit again, and not know why.
TEST(WholeEveningsTest, EachGameHasWordsForTimeThatRanOut) {
  const std::set<std::string> games{"beat", "debate", "panels", "spell"};
  auto isLate = [](const Line& option) {
    return std::ranges::find(option.Arguments, "late") != option.Arguments.end();
  };
  for (auto* title : {"ka1", "ka2"}) {
    Script script(ReadStory(title));
    for (auto& line : script.Lines) {
      if (!games.contains(line.Command)) continue;
      EXPECT_TRUE(std::ranges::any_of(line.Options, isLate)) << title << ", line " << line.Number;
    }
  }
}

/// If a search left such a thing out, a finger on it would touch the wall behind it, whose area reaches a little
/// further than it is seen.
TEST(WholeEveningsTest, EachThingSeenOnABenchCanBeTouched) {
  constexpr float toRadians = 3.14159265f / 180, aspect = 16 / 9.f;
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
      auto viewDirection = camera->Target - camera->Eye, offset = cabin.Find(name)->Middle - camera->Eye;
      float angle = std::remainder(std::atan2(offset.X, offset.Z) - std::atan2(viewDirection.X, viewDirection.Z),
                                   360 * toRadians);
      if (std::abs(angle) > std::atan(aspect * std::tan(camera->Degrees / 2 * toRadians))) continue;
      auto& things = line.Options;
      EXPECT_TRUE(std::any_of(things.begin(), things.end(), [&](auto& thing) { return thing.Get(1) == name; }))
          << name << " in line " << line.Number;
      ++count;
    }
  }
  EXPECT_GT(count, 3);
}

TEST(WholeEveningsTest, AnEndingShowsWhichOnesWereSeen) {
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

/// The words after the first card say what is new at the title, also to a player who has closed the program at the
/// card.
TEST(WholeEveningsTest, AnEndingCountsAsSeenOnceItsCardIsShown) {
  constexpr int continueStory = 1, newStory = 2;
  auto file = GetStoryFile(getpid(), ".kept");
  std::u16string speech;
  for (int button : {newStory, continueStory}) {
    Player player;
    player.KeepsProfile = true;
    player.TitleButton = button;
    player.ChooseControl = [&, frames = 0](auto&) mutable {
      constexpr int pause = 60;
      speech = player.Speech;
      if (button == newStory ? player.IsSeen("ending-seen") : !speech.empty()) player.Add(Game::TerminateRequest{});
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
    EXPECT_TRUE(Profile(file).Get("finished"));
  }
  EXPECT_FALSE(speech.empty());
  std::filesystem::remove(file);
}

TEST(WholeEveningsTest, AllEndingsAreReached) {
  struct Evening {
    const char* Title;
    std::deque<int> Choices;
    const char *Ending, *Next;  // what is seen when the story begins again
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

/// Continues where the last run has ended, or plays from the beginning. Stops after this many frames, or when the story
/// begins again.
static void PlayOn(Player& player, const std::string& title, int frames) {
  constexpr int continueStory = 1, newStory = 2;
  bool isNew = Profile(GetStoryFile(getpid(), ".kept")).GetNewestSave().empty();
  player.IsKa1 = title == "ka1";
  player.KeepsProfile = player.WinsGames = true;
  player.TitleButton = isNew ? newStory : continueStory;
  player.Ka2TitleRow = 3 - player.TitleButton;
  player.ChooseControl = [&, touched = 0](auto& frame) mutable {
    if (--frames == 0) player.Add(Game::TerminateRequest{});
    return Explore(player, frame, touched);
  };
  player.Play(ReadStory(title));
}

/// Nothing that was found or won is lost or doubled.
TEST(WholeEveningsTest, AnEveningInManyPartsEndsLikeOneInOnePart) {
  constexpr int shortest = 5, longest = 150, unlimited = std::numeric_limits<int>::max();
  std::minstd_rand random(1u + unsigned(GTEST_FLAG_GET(random_seed)));  // other runs with --gtest_random_seed=2
  for (auto& [title, choices, ending] :
       {std::tuple<std::string, std::deque<int>, std::string>{"ka1", {1, 1, 1, 2, 3, 3, 1}, "card ending-cloth"},
        {"ka2", {2, 1, 2, 3, 3, 2}, "card ending-cup"}}) {
    std::vector<std::string> names{"beads", "finished", ending};
    Script script(ReadStory(title));
    for (auto* game : script.GetRows("result")) names.push_back("best " + game->Arguments[0]);
    auto takeValues = [&] {
      auto file = GetStoryFile(getpid(), ".kept");
      std::vector<int> values;
      for (auto& name : names) values.push_back(Profile(file).Get(name));
      std::filesystem::remove(file);
      return values;
    };
    Player first(choices);
    PlayOn(first, title, unlimited);
    auto expected = takeValues();
    EXPECT_GT(expected[0], 0);
    EXPECT_EQ(expected[2], 1);

    int parts = 0;
    for (bool isOver = false; !isOver && parts < 300; ++parts) {
      Player part({}, {}, [](auto) { return Game::SaveDataSelectRequest(); });
      part.FallbackAnswers = first.GivenAnswers;
      PlayOn(part, title, shortest + int(random() % longest));
      isOver = Profile(GetStoryFile(getpid(), ".kept")).Get("finished");
    }
    EXPECT_EQ(takeValues(), expected) << title << " in " << parts << " parts";
  }
}

}  // namespace Kas::Standin
