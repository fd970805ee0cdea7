#include <algorithm>

#include "protocol/game/Link.h"
#include "protocol/game/Menus.h"
#include "tests/standin/Player.h"

namespace Kas::Standin {

/// In a chapter, the player knows what was learned before it. Replaying an evening changes nothing.
TEST(ChaptersTest, AChapterBeginsWithWhatWasLearnedBefore) {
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
  first.KeepsProfile = true;
  first.Play(story);

  Player second;
  second.TitleButton = Memories;
  bool hasReplayed = false, wasChoosing = false, wasAsked = false;
  int closedParts = 0;
  second.ChooseControl = [&](const Game::UpdateFrame& frame) {
    if (frame.Ka1SystemDialog.Mode == decltype(frame.Ka1SystemDialog.Mode)::ModeSystemDialogMain) {
      wasAsked = true;
      return int(Game::KaCtrl::CtrlMenuEnter);
    }
    if (frame.Ka1ChapterMenuMain.ClosedParts) closedParts = frame.Ka1ChapterMenuMain.ClosedParts;
    auto enter = [&](int row) { second.Add(Game::SequenceViewRequest{.Enter = true, .SelectId = row}); };
    auto isOpen = [](auto mode, int openMode) { return int(mode) == openMode; };
    bool isInGallery = isOpen(frame.UpdateSequence.Mode, 13);
    if (isOpen(frame.Ka1MainMenu.Mode, 3)) enter(hasReplayed ? Chapters : Chest);
    if (isOpen(frame.Ka1ExtraMain.Mode, 2)) {
      if (hasReplayed) return int(Game::KaCtrl::CtrlMenuBack);
      enter(Evenings);
    }
    if (isOpen(frame.Ka1ChapterSelect.Mode, 3)) enter(FirstChapter);
    if (isOpen(frame.Ka1ChapterMenuMain.Mode, 2)) enter(0);
    bool isChoosing = isInGallery && frame.UpdateGallery.Mode == Choosing;
    if (isChoosing && hasReplayed) return int(Game::KaCtrl::CtrlMenuBack);
    if (isChoosing && !wasChoosing) enter(0);
    if (isInGallery && !isChoosing && wasChoosing) hasReplayed = true;
    wasChoosing = isChoosing;
    return -1;
  };
  second.Play(story);
  EXPECT_EQ(second.Seen, (Strings{"river", "menu", "chest", "right", "menu", "right", "1 answers"}));
  EXPECT_EQ(closedParts, 0b1010) << "the chapter's beginning and second part are listed";
  EXPECT_TRUE(wasAsked) << "the player is warned that the place in the evening would be lost";
  EXPECT_EQ(second.Heard, (Strings{"1 0.5 1 0", "music 1", "music 3", "music 1", "music 1", "music 3"}));
}

/// Players may not have downloaded the later content yet.
TEST(ChaptersTest, Title2sLaterContentIsDownloadedBeforeItIsShown) {
  Player player;
  player.IsKa1 = false;
  Strings seenBeforeDownload{"no download"};
  player.OnFrame = [&](auto& frame) {
    if (frame.Ka2SaveDialog.DownloadRequired) seenBeforeDownload = player.Seen;
  };
  player.Play("title river\nchapter 1 34\nroom early\nsay | One.\nchapter 2 36\nroom late\nsay | Two.\n");
  EXPECT_EQ(seenBeforeDownload, (Strings{"river", "early"}));
}

/// The chapter has no parts to choose from. The evening is over, so there is no place to lose, and nobody is asked.
TEST(ChaptersTest, AChapterWithoutPartsBeginsAtOnce) {
  constexpr const char* story = R"(
scene Start
  title river
scene One
  chapter 0 16
  room one
  end
)";
  enum { Memories = 3, Chapters = 2 };
  auto stopAt = [](Player& player, std::string picture, size_t count) {
    if (size_t(std::count(player.Seen.begin(), player.Seen.end(), picture)) == count)
      player.Add(Game::TerminateRequest{});
  };
  Player first;
  first.KeepsProfile = true;
  first.ChooseControl = [&](auto&) { return stopAt(first, "river", 2), -1; };
  first.Play(story);
  Player second;
  second.TitleButton = Memories;
  bool wasAsked = false;
  second.ChooseControl = [&](const Game::UpdateFrame& frame) {
    wasAsked |= int(frame.Ka1ChapterMenuMain.Mode) != 0 || int(frame.Ka1SystemDialog.Mode) != 0;
    auto enter = [&](int row) { second.Add(Game::SequenceViewRequest{.Enter = true, .SelectId = row}); };
    stopAt(second, "one", 1);
    if (int(frame.Ka1MainMenu.Mode) == 3) enter(Chapters);
    if (int(frame.Ka1ChapterSelect.Mode) == 3) enter(0);
    return -1;
  };
  second.Play(story);
  EXPECT_EQ(second.Seen, (Strings{"river", "menu", "one"}));
  EXPECT_FALSE(wasAsked);
}

/// Where the core draws the title's menu, the list of chapters hides the logo, which mustn't be back in the chapter.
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
  first.KeepsProfile = true;
  first.Play(story);

  Player second;
  second.HasScreens = false;
  bool sawLogo = false;
  int questionFrames = 0;  // frames with the question whether the evening's place may be lost
  second.ChooseControl = [&](const Game::UpdateFrame&) {
    sawLogo |= second.IsSeen("logo");
    if (second.ChosenRow == u"Again") second.Add(Game::TerminateRequest{});
    constexpr int openingFrames = 30;
    if (second.ChosenRow == u"YesNo")
      return ++questionFrames < openingFrames ? 0 : int(questionFrames == openingFrames ? CtrlMenuUp : CtrlMenuEnter);
    return int(second.ChosenRow == u"Chapters" || second.ChosenRow == u"Beginning" ? CtrlMenuEnter : CtrlMenuDown);
  };
  second.Play(story);
  EXPECT_EQ(std::count(second.Seen.begin(), second.Seen.end(), "one"), 1);
  EXPECT_TRUE(sawLogo);
  EXPECT_GT(questionFrames, 0);
  EXPECT_FALSE(second.IsSeen("logo"));
}

/// After one ending, a player can begin at every chapter, but not at the other ending.
TEST(ChaptersTest, AnUnseenEndingCantBeChosenAsAChapter) {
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
  first.KeepsProfile = true;
  first.Play(story);

  Player second;
  second.TitleButton = Memories;
  second.ChooseControl = [&](const Game::UpdateFrame& frame) {
    if (int(frame.Ka1MainMenu.Mode) == 3) second.Add(Game::SequenceViewRequest{.Enter = true, .SelectId = Chapters});
    if (int(frame.Ka1ChapterSelect.Mode) == 3) second.Add(Game::TerminateRequest{});
    return -1;
  };
  second.Play(story);
  EXPECT_EQ(second.Rows, (std::vector<bool>{true, true, false, false, false, false, false, false}));
}

/// Friendships and the camp show people whom the player may not have met before.
TEST(ChaptersTest, AnEndingUnlocksFriendshipsAndTheCamp) {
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
  auto getOpenEntries = [&] {
    constexpr int memories = 3;
    int entries = 0;
    Player player;
    player.IsKa1 = false;
    player.Ka2TitleRow = memories;
    player.ChooseControl = [&](const Game::UpdateFrame& frame) {
      entries = frame.Ka2SystemData.Game.ModeOpenflg;
      if (entries) player.Add(Game::TerminateRequest{});
      return -1;
    };
    player.Play(story);
    return entries;
  };
  constexpr int season = 1 << 1, people = 1 << 10, friendships = 1 << 11;
  EXPECT_EQ(getOpenEntries() & (season | people | friendships), people);
  Player first({1});
  first.IsKa1 = false;
  first.KeepsProfile = true;
  first.Play(story);
  EXPECT_EQ(getOpenEntries() & (season | people | friendships), season | people | friendships);
}

}  // namespace Kas::Standin
