#include <algorithm>

#include "protocol/game/Link.h"
#include "protocol/game/Menus.h"
#include "tests/standin/Player.h"

namespace Kas::Standin {

/// What was learned before is known there, and an evening that is only seen again changes nothing.
TEST(ChaptersTest, AChapterBeginsAsItWas) {
  constexpr const char* story = R"(
scene Start
  music 1
  title river
scene One
  chapter 0 16
  set key 7
  choose
    * Two | On
scene Two
  chapter 1 17
  if key = 7 Right
  room wrong
scene Right
  chapter 1 18 2
  music 3
  room right
  set key 1
  choose
    * Two | Again
table evenings
  right Right | Right
)";
  enum { Evenings = 0, Chapters = 2, Chest = 3, FirstChapter = 1, Memories = 3, Choosing = 1 };
  Player first({1});
  first.KeepsFile = true;
  first.Play(story);

  Player again;
  again.TitleButton = Memories;
  bool hasSeen = false, wasChoosing = false, wasAsked = false;
  int closedParts = 0;
  again.PlayGame = [&](const Game::UpdateFrame& frame) {
    if (frame.Ka1SystemDialog.Mode == decltype(frame.Ka1SystemDialog.Mode)::ModeSystemDialogMain) {
      wasAsked = true;
      return int(Game::KaCtrl::CtrlMenuEnter);
    }
    if (frame.Ka1ChapterMenuMain.ClosedParts) closedParts = frame.Ka1ChapterMenuMain.ClosedParts;
    auto enter = [&](int row) { again.Add(Game::SequenceViewRequest{.Enter = true, .SelectId = row}); };
    auto isIn = [](auto mode, int main) { return int(mode) == main; };
    bool isInGallery = isIn(frame.UpdateSequence.Mode, 13);
    if (isIn(frame.Ka1MainMenu.Mode, 3)) enter(hasSeen ? Chapters : Chest);
    if (isIn(frame.Ka1ExtraMain.Mode, 2)) {
      if (hasSeen) return int(Game::KaCtrl::CtrlMenuBack);
      enter(Evenings);
    }
    if (isIn(frame.Ka1ChapterSelect.Mode, 3)) enter(FirstChapter);
    if (isIn(frame.Ka1ChapterMenuMain.Mode, 2)) enter(0);
    bool isChoosing = isInGallery && frame.UpdateGallery.Mode == Choosing;
    if (isChoosing && hasSeen) return int(Game::KaCtrl::CtrlMenuBack);
    if (isChoosing && !wasChoosing) enter(0);
    if (isInGallery && !isChoosing && wasChoosing) hasSeen = true;
    wasChoosing = isChoosing;
    return -1;
  };
  again.Play(story);
  EXPECT_EQ(again.Seen, (Strings{"river", "menu", "chest", "right", "menu", "right", "1 answers"}));
  EXPECT_EQ(closedParts, 0b1010) << "it has a beginning and a second part";
  EXPECT_TRUE(wasAsked) << "the place in the evening is lost";
  EXPECT_EQ(again.Heard, (Strings{"1 0.5 1 0", "music 1", "music 3", "music 1", "music 1", "music 3"}));
}

/// Not everybody has it from the start.
TEST(ChaptersTest, TheSecondTitlesLaterContentIsFetchedBeforeItIsShown) {
  Player player;
  player.IsKa1 = false;
  Strings seen{"all, and never asked"};
  player.Touch = [&](auto& frame) {
    if (frame.Ka2SaveDialog.DownloadRequired) seen = player.Seen;
  };
  player.Play("title river\nchapter 1 34\nroom early\nsay | One.\nchapter 2 36\nroom late\nsay | Two.\n");
  EXPECT_EQ(seen, (Strings{"river", "early"}));
}

/// There are no parts to choose from, and no place to lose: the evening is over.
TEST(ChaptersTest, AChapterOfOnePieceBeginsAtOnce) {
  constexpr const char* story = R"(
scene Start
  title river
scene One
  chapter 0 16
  room one
  end
)";
  enum { Memories = 3, Chapters = 2 };
  auto stopAt = [](Player& player, std::string picture, size_t times) {
    if (size_t(std::count(player.Seen.begin(), player.Seen.end(), picture)) == times)
      player.Add(Game::TerminateRequest{});
  };
  Player first;
  first.KeepsFile = true;
  first.PlayGame = [&](auto&) { return stopAt(first, "river", 2), -1; };
  first.Play(story);
  Player again;
  again.TitleButton = Memories;
  bool wasAsked = false;
  again.PlayGame = [&](const Game::UpdateFrame& frame) {
    wasAsked |= int(frame.Ka1ChapterMenuMain.Mode) != 0 || int(frame.Ka1SystemDialog.Mode) != 0;
    auto enter = [&](int row) { again.Add(Game::SequenceViewRequest{.Enter = true, .SelectId = row}); };
    stopAt(again, "one", 1);
    if (int(frame.Ka1MainMenu.Mode) == 3) enter(Chapters);
    if (int(frame.Ka1ChapterSelect.Mode) == 3) enter(0);
    return -1;
  };
  again.Play(story);
  EXPECT_EQ(again.Seen, (Strings{"river", "menu", "one"}));
  EXPECT_FALSE(wasAsked);
}

/// Also where the core draws the title's menu, which makes room for the list of chapters.
TEST(ChaptersTest, TheLogoStaysAtTheTitle) {
  constexpr const char* story = R"(
items item 0 0 0 96 0 #000000 #FFFFFF
rows row 0 0 0 96 0 #000000 #FFFFFF
scene Start
  title river logo
scene One
  chapter 0 16
  room one
  wait 1
  choose
    * One
      en Again
table chapters
  16 | Beginning
)";
  using enum Game::KaCtrl;
  Player first;
  first.KeepsFile = true;
  first.Play(story);

  Player again;
  again.HasScreens = false;
  bool sawLogo = false;
  int asked = 0;  // whether the evening's place may be lost
  again.PlayGame = [&](const Game::UpdateFrame&) {
    sawLogo |= again.IsSeen("logo");
    if (again.ChosenRow == u"Again") again.Add(Game::TerminateRequest{});
    constexpr int opened = 30;
    if (again.ChosenRow == u"YesNo") return ++asked < opened ? 0 : int(asked == opened ? CtrlMenuUp : CtrlMenuEnter);
    return int(again.ChosenRow == u"Chapters" || again.ChosenRow == u"Beginning" ? CtrlMenuEnter : CtrlMenuDown);
  };
  again.Play(story);
  EXPECT_EQ(std::count(again.Seen.begin(), again.Seen.end(), "one"), 1);
  EXPECT_TRUE(sawLogo);
  EXPECT_GT(asked, 0);
  EXPECT_FALSE(again.IsSeen("logo"));
}

/// Whoever knows one ending can begin at every chapter, but not at the other ending.
TEST(ChaptersTest, AnEndingThatNobodyHasSeenIsNoChapterToBeginAt) {
  constexpr const char* story = R"(
scene Start
  title river
scene One
  chapter 0 16
  choose
    * Cloth | Cloth
    * Thread | Thread
scene Cloth
  chapter 1 17
  card cloth
  end
scene Thread
  chapter 2 18
  card thread
  end
)";
  enum { Chapters = 2, Memories = 3 };
  Player first({1});
  first.KeepsFile = true;
  first.Play(story);

  Player again;
  again.TitleButton = Memories;
  again.PlayGame = [&](const Game::UpdateFrame& frame) {
    if (int(frame.Ka1MainMenu.Mode) == 3) again.Add(Game::SequenceViewRequest{.Enter = true, .SelectId = Chapters});
    if (int(frame.Ka1ChapterSelect.Mode) == 3) again.Add(Game::TerminateRequest{});
    return -1;
  };
  again.Play(story);
  EXPECT_EQ(again.Rows, (std::vector<bool>{true, true, false, false, false, false, false, false}));
}

/// Both show people whom one may not have met yet.
TEST(ChaptersTest, FriendshipsAndTheTenDaysFollowAnEnding) {
  constexpr const char* story = R"(
scene Start
  title river
scene One
  choose
    * Two | On
scene Two
  end
scene Season
  open season river
)";
  auto getEntries = [&] {
    constexpr int memories = 3;
    int open = 0;
    Player player;
    player.IsKa1 = false;
    player.Ka2TitleRow = memories;
    player.PlayGame = [&](const Game::UpdateFrame& frame) {
      open = frame.Ka2SystemData.Game.ModeOpenflg;
      if (open) player.Add(Game::TerminateRequest{});
      return -1;
    };
    player.Play(story);
    return open;
  };
  constexpr int season = 1 << 1, people = 1 << 10, friendships = 1 << 11;
  EXPECT_EQ(getEntries() & (season | people | friendships), people);
  Player first({1});
  first.IsKa1 = false;
  first.KeepsFile = true;
  first.Play(story);
  EXPECT_EQ(getEntries() & (season | people | friendships), season | people | friendships);
}

}  // namespace Kas::Standin
