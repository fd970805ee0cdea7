#include <fmt/format.h>
#include <signal.h>
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <bit>
#include <filesystem>
#include <fstream>
#include <random>

#include "protocol/game/Adventure.h"
#include "protocol/game/Menus.h"
#include "standin/Kept.h"
#include "standin/Script.h"
#include "tests/standin/Player.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

static constexpr int purse = 200;

/// What a player saw before the program was killed. It lies in memory that outlives it.
struct Sight {
  bool Card = false, IsOver = false;
  uint64_t Gifts = 0;  // by their numbers
  int Purse = purse;
  int Count = 0;  // of all this, and of the first frame
};

struct Killed {
  const char* Title;
  std::string Start;  // where the story begins
  int Sights;         // of which the program sees at least one before it is killed, and in some rounds all
  const char* Card = "";
  int Price = 0;  // of whatever is bought there
  std::function<int(Player&, const Game::UpdateFrame&)> Play = [](auto&, auto&) { return -1; };
};

[[noreturn]] static void PlayUntilKilled(const Killed& killed, const std::string& story, Sight& sight) {
  prctl(PR_SET_PDEATHSIG, SIGKILL);  // so that it ends with the test, whatever happens
  {
    Kept kept(GetStoryFile(getpid(), ".kept"));
    for (auto* name : {"has pulled", "has bought", "explained drum"}) kept.Set(name, 1);
    kept.Set("beads", purse);
    kept.Write();
  }
  Player player;
  player.IsKa1 = killed.Title == std::string("ka1");
  player.KeepsFile = true;
  player.TitleButton = 3;  // the memories
  player.PlayGame = [&](const Game::UpdateFrame& frame) {
    sight.IsOver |= sight.Card && player.IsSeen("beginning");
    sight.Card |= player.IsSeen(killed.Card);
    for (int i = 1; i < 40; ++i) sight.Gifts |= uint64_t(player.IsSeen(fmt::format("gift-{}", i))) << i;
    int told = player.IsKa1 ? frame.ScriptData.WakData[Game::SCDATA_WAK_GRUMBO_MEDAL]
                            : frame.Ka2Savedata.PomelifData.GrumboMedal;
    if (told > 0) sight.Purse = told;
    sight.Count = 1 + sight.Card + sight.IsOver + std::popcount(sight.Gifts) + (purse - sight.Purse) / 2;
    return killed.Play(player, frame);
  };
  for (;;) player.Play(story);
}

/// The first title's films, bought one after the other.
static int BuyFilms(Player& player, const Game::UpdateFrame& frame) {
  enum { Films = 1, Chest = 3, Main = 2, Choosing = 1 };
  static int film = 0, frames = 0;
  auto enter = [&](int row) { player.Add(Game::SequenceViewRequest{.Enter = true, .SelectId = row}); };
  if (int(frame.Ka1SystemDialog.Mode) == Main) return int(CtrlMenuEnter);
  if (++frames % 8 != 0) return 0;
  if (int(frame.Ka1MainMenu.Mode) == 3) enter(Chest);
  if (int(frame.Ka1ExtraMain.Mode) == Main) enter(Films);
  if (frame.UpdateSequence.Mode == 14 && frame.UpdateGallery.Mode == Choosing) enter(++film % 3);
  return 0;
}

/// An ending, gifts, tokens and films: whenever the program is killed, nothing that was seen is gone, and whatever was
/// paid for is there.
TEST(KilledCoreTest, NothingThatWasReachedIsLost) {
  auto buy = [](auto& player, auto&) {
    player.Add(GameKa2::Ka2UpdateAdvVendingRequest{});
    return int(CtrlMenuEnter);
  };
  auto pull = [](auto& player, auto&) {  // for one bead each time
    return int(player.IsSeen("bead") ? CtrlMenuEnter : player.IsKa1 ? CtrlMenuDown : CtrlMenuUp);
  };
  const Killed cases[] = {{"ka1", "go Dyed", 3, "ending-cloth"},     {"ka1", "go Summer", 3, "ending-thread"},
                          {"ka2", "go Stand", 3, "ending-second"},   {"ka1", "open drum", 4, "", 1, pull},
                          {"ka2", "open drum", 4, "", 1, pull},      {"ka2", "open machine", 4, "", 2, buy},
                          {"ka1", "title river", 4, "", 0, BuyFilms}};
  std::mt19937 random(std::random_device{}());
  auto* sight =
      static_cast<Sight*>(mmap(nullptr, sizeof(Sight), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
  int endings = 0, bought = 0;
  for (auto& killed : cases) {
    auto story =
        "=== Game.txt\nscene Game\n  room beginning\n  wait 0.1\n  " + killed.Start + "\n" + ReadStory(killed.Title);
    Script script(story);
    for (int round = 0; round < 4; ++round) {
      *sight = {};
      auto child = fork();
      if (child == 0) PlayUntilKilled(killed, story, *sight);
      constexpr int patience = 600'000, pause = 100;
      int wanted = 1 + round % killed.Sights;
      pid_t ended = 0;  // by itself, which it should never do
      for (int waited = 0; sight->Count < wanted && waited < patience && !ended; ++waited) {
        usleep(pause);
        ended = waitpid(child, nullptr, WNOHANG);
      }
      ASSERT_EQ(ended, 0) << "it ended by itself";
      EXPECT_GE(sight->Count, wanted);
      usleep(random() % 20'000);
      kill(child, SIGKILL);
      waitpid(child, nullptr, 0);

      Kept kept(GetStoryFile(child, ".kept"));
      SCOPED_TRACE(fmt::format("{} {}", killed.Title, killed.Start));
      EXPECT_GE(kept.Get(std::string("card ") + killed.Card), sight->Card);
      EXPECT_GE(kept.Get("finished"), sight->IsOver);
      EXPECT_LE(kept.Get("beads"), sight->Purse);
      int gifts = 0, spent = 0;
      for (auto* gift : script.GetRows("gifts")) {
        int count = kept.Get("gift " + gift->Arguments[0]);
        EXPECT_GE(count, int(sight->Gifts >> (script.GetNumber("gifts", *gift) + 1) & 1));
        gifts += count;
      }
      for (auto* film : script.GetRows("films"))
        spent += kept.Get("bought films " + film->Arguments[0]) * int(film->GetNumber(2, 0));
      EXPECT_EQ(kept.Get("beads") + gifts * killed.Price + spent, purse);
      endings += sight->IsOver;
      bought += gifts + spent;
      for (auto* end : {".txt", ".kept"}) std::filesystem::remove(GetStoryFile(child, end));
    }
  }
  munmap(sight, sizeof(Sight));
  EXPECT_GT(endings, 0);
  EXPECT_GT(bought, 0);
}

TEST(KeptTest, WhatEarlierVersionsHaveKeptIsThere) {
  auto file = GetStoryFile(getpid(), ".kept");
  std::ofstream(file) << "3 beads\n0 beside\n1 card ending-cloth\n\n15 newest\nscene A\nline 1\n4 season\nlast";
  for (int beads : {3, 2}) {
    Kept kept(file);
    EXPECT_EQ(kept.Get("beads"), beads);
    EXPECT_EQ(kept.Get("card ending-cloth"), 1);
    EXPECT_EQ(kept.GetNewestSave(), "scene A\nline 1\n");
    EXPECT_EQ(kept.GetSave("season"), "last");
    kept.Set("beads", 2);
    kept.Write();
  }
  std::filesystem::remove(file);
}

}  // namespace Kas::Standin
