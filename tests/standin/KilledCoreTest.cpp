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
#include "standin/Profile.h"
#include "standin/Script.h"
#include "tests/standin/Player.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

static constexpr int initialBeads = 200;

/// The things that a player saw before the program was killed. They are kept in memory that outlives the program.
struct SeenThings {
  bool HasCard = false, IsOver = false;
  uint64_t Gifts = 0;  // by their numbers
  int Beads = initialBeads;
  int Count = 0;  // number of things that were seen, including the first frame
};

struct KilledRun {
  const char* Title;
  std::string Start;  // where the story begins
  int MaxSeen;        // the program is killed after one to this many things were seen
  const char* Card = "";
  int Price = 0;  // of whatever is bought there
  std::function<int(Player&, const Game::UpdateFrame&)> Play = [](auto&, auto&) { return -1; };
};

[[noreturn]] static void PlayUntilKilled(const KilledRun& run, const std::string& story, SeenThings& seen) {
  prctl(PR_SET_PDEATHSIG, SIGKILL);  // so that it ends with the test, whatever happens
  {
    Profile profile(GetStoryFile(getpid(), ".kept"));
    for (auto* name : {"has pulled", "has bought", "explained drum"}) profile.Set(name, 1);
    profile.Set("beads", initialBeads);
    profile.Write();
  }
  Player player;
  player.IsKa1 = run.Title == std::string("ka1");
  player.KeepsProfile = true;
  player.TitleButton = 3;  // the memories
  player.ChooseControl = [&](const Game::UpdateFrame& frame) {
    seen.IsOver |= seen.HasCard && player.IsSeen("beginning");
    seen.HasCard |= player.IsSeen(run.Card);
    for (int i = 1; i < 40; ++i) seen.Gifts |= uint64_t(player.IsSeen(fmt::format("gift-{}", i))) << i;
    int beads = player.IsKa1 ? frame.ScriptData.WakData[Game::SCDATA_WAK_GRUMBO_MEDAL]
                             : frame.Ka2Savedata.PomelifData.GrumboMedal;
    if (beads > 0) seen.Beads = beads;
    seen.Count = 1 + seen.HasCard + seen.IsOver + std::popcount(seen.Gifts) + (initialBeads - seen.Beads) / 2;
    return run.Play(player, frame);
  };
  for (;;) player.Play(story);
}

/// Buys title 1's movies, one after the other.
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

/// Endings, gifts, tokens and movies: whenever the program is killed, nothing that was seen is lost, and whatever was
/// paid for is there.
TEST(KilledCoreTest, NothingSeenIsLostWhenTheProgramIsKilled) {
  auto buy = [](auto& player, auto&) {
    player.Add(GameKa2::Ka2UpdateAdvVendingRequest{});
    return int(CtrlMenuEnter);
  };
  auto pull = [](auto& player, auto&) {  // for one bead each time
    return int(player.IsSeen("bead") ? CtrlMenuEnter : player.IsKa1 ? CtrlMenuDown : CtrlMenuUp);
  };
  const KilledRun cases[] = {{"ka1", "go Dyed", 3, "ending-cloth"},     {"ka1", "go Summer", 3, "ending-thread"},
                             {"ka2", "go Stand", 3, "ending-second"},   {"ka1", "open drum", 4, "", 1, pull},
                             {"ka2", "open drum", 4, "", 1, pull},      {"ka2", "open machine", 4, "", 2, buy},
                             {"ka1", "title river", 4, "", 0, BuyFilms}};
  std::mt19937 random(std::random_device{}());
  auto* seen = static_cast<SeenThings*>(
      mmap(nullptr, sizeof(SeenThings), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
  int endings = 0, bought = 0;
  for (auto& run : cases) {
    auto story = "=== Game.txt\nscene Game\n  room beginning\n  wait 0.1\n  " + run.Start + "\n" + ReadStory(run.Title);
    Script script(story);
    for (int round = 0; round < 4; ++round) {
      *seen = {};
      auto child = fork();
      if (child == 0) PlayUntilKilled(run, story, *seen);
      constexpr int mostPauses = 600'000, pause = 100;
      int killAt = 1 + round % run.MaxSeen;
      pid_t exited = 0;  // by itself, which it should never do
      for (int pauses = 0; seen->Count < killAt && pauses < mostPauses && !exited; ++pauses) {
        usleep(pause);
        exited = waitpid(child, nullptr, WNOHANG);
      }
      ASSERT_EQ(exited, 0) << "the program doesn't end by itself";
      EXPECT_GE(seen->Count, killAt);
      usleep(random() % 20'000);
      kill(child, SIGKILL);
      waitpid(child, nullptr, 0);

      Profile profile(GetStoryFile(child, ".kept"));
      SCOPED_TRACE(fmt::format("{} {}", run.Title, run.Start));
      EXPECT_GE(profile.Get(std::string("card ") + run.Card), seen->HasCard);
      EXPECT_GE(profile.Get("finished"), seen->IsOver);
      EXPECT_LE(profile.Get("beads"), seen->Beads);
      int gifts = 0, spent = 0;
      for (auto* gift : script.GetRows("gifts")) {
        int count = profile.Get("gift " + gift->Arguments[0]);
        EXPECT_GE(count, int(seen->Gifts >> (script.GetRowIndex("gifts", *gift) + 1) & 1));
        gifts += count;
      }
      for (auto* film : script.GetRows("films"))
        spent += profile.Get("bought films " + film->Arguments[0]) * int(film->GetNumber(2, 0));
      EXPECT_EQ(profile.Get("beads") + gifts * run.Price + spent, initialBeads);
      endings += seen->IsOver;
      bought += gifts + spent;
      for (auto* extension : {".txt", ".kept"}) std::filesystem::remove(GetStoryFile(child, extension));
    }
  }
  munmap(seen, sizeof(SeenThings));
  EXPECT_GT(endings, 0);
  EXPECT_GT(bought, 0);
}

TEST(KeptTest, FilesOfEarlierVersionsAreRead) {
  auto file = GetStoryFile(getpid(), ".kept");
  std::ofstream(file) << "3 beads\n0 beside\n1 card ending-cloth\n\n15 newest\nscene A\nline 1\n4 season\nlast";
  for (int beads : {3, 2}) {
    Profile profile(file);
    EXPECT_EQ(profile.Get("beads"), beads);
    EXPECT_EQ(profile.Get("card ending-cloth"), 1);
    EXPECT_EQ(profile.GetNewestSave(), "scene A\nline 1\n");
    EXPECT_EQ(profile.GetSave("season"), "last");
    profile.Set("beads", 2);
    profile.Write();
  }
  std::filesystem::remove(file);
}

}  // namespace Kas::Standin
