#include <fmt/format.h>

#include <algorithm>

#include "protocol/game/Adventure.h"
#include "protocol/game/Link.h"
#include "protocol/game/Pocketbook.h"
#include "protocol/game/PocketbookLists.h"
#include "protocol/game_ka2/Pocketbook.h"
#include "protocol/game_ka2/PocketbookLists.h"
#include "standin/Canvas.h"
#include "tests/standin/Player.h"

namespace Kas::Standin {

/// Its pages show what the player has learned, and whom they have met.
TEST(HandbookTest, TheHandbookIsFilledFromTheTables) {
  using enum Game::KaCtrl;
  using Page = Game::PbRequest::PbMode;
  Player player;
  int chapter = 0;
  bool offersRules = false;
  player.PlayGame = [&, last = -1, page = 0](const Game::UpdateFrame& frame) mutable {
    constexpr Page pages[] = {Page::Kotodama, Page::Report, Page::Backlog, Page::Close};
    int current = frame.PbState.Current;
    bool isTop = current == int(Page::Top), isClosed = current == 255;
    if (isTop) chapter = frame.ScriptData.MainFilname0;
    offersRules |= isTop && frame.ScriptData.FlgData[Game::SCDATA_FLG_POCKET_BOOK] & Game::SCDATA_FLG_PB_CONTROL;
    if (std::exchange(last, current) != current && !isTop) page = std::min(page + !isClosed, 3);
    if (isClosed) return int(page == 0 ? CtrlShowHandbook : CtrlMessNext);
    bool isRead = current != int(Page::Kotodama) || player.Seen.back() == "It is old.";
    if (isTop) player.Add(Game::PbRequest{.Mode = pages[page]});
    else if (!isRead) player.Add(Game::KotodamaViewRequest{.Enter = true, .SelectId = 2});
    return isTop || !isRead ? 0 : int(CtrlMenuBack);
  };
  player.Play(R"(
handbook
table clues
light | No light
bolt | The old bolt
bolt. | It is old.
table people
nao | Sixteen
ren | Thirty-four
ren-1 Start | On the river.
ren-2 Later | Still there.
person ren
  en Ren
scene Start
  chapter 3 17
  gain bolt
  say ren
    en One.
  room river
  choose
    * Start
      en Again
scene Later
)");
  EXPECT_EQ(player.Seen,
            (Strings{"notice", "2 The old bolt", "It is old.", "2 pages 1", "2 lines", "river", "1 answers"}));
  EXPECT_EQ(chapter, 3);
  EXPECT_FALSE(offersRules) << "the story tells none";
}

/// The book goes from above the story, which doesn't come back only afterwards.
TEST(HandbookTest, WhatIsSaidIsThereBelowABookThatCloses) {
  using enum Game::KaCtrl;
  constexpr std::pair<bool, Game::KaCtrl> cases[] = {
      {true, CtrlShowHandbook}, {false, CtrlShowHandbook}, {false, CtrlSelect}};  // the last one is the log alone
  for (auto [isKa1, opens] : cases) {
    Player player;
    player.IsKa1 = isKa1;
    int closing = 0, said = 0;
    bool hasLog = false;
    player.Touch = [&](const Game::UpdateFrame& frame) {
      auto& pages = frame.Ka2PocketBook.PbEventState;
      bool isClosing = frame.ScriptCtr.MenuState == 4 || (!isKa1 && std::count(pages.begin(), pages.end(), 4) > 0);
      auto& menus = frame.Ka2PocketBook.PbMenuState;
      bool isLogOpen = std::count(menus.begin(), menus.end(), 3) > 0;
      hasLog |= isLogOpen;
      isClosing |= hasLog && !isLogOpen && int(frame.ScriptCtr.Ka2MenuState) == 1;
      closing += isClosing;
      said += isClosing && !player.Speech.empty();
    };
    player.PlayGame = [&, opens = opens, frames = 0](auto&) mutable {
      constexpr int written = 50, open = 100;
      if (++frames > 200) player.Add(Game::TerminateRequest{});
      return frames == written ? int(opens) : frames > open && frames % 10 == 0 ? int(CtrlMenuBack) : 0;
    };
    player.Play("handbook\nscene Start\n  chapter 1 17\n  room river\n  say | Here.\n  wait 1000\n");
    EXPECT_GT(closing, 10) << int(opens);
    EXPECT_GE(said, closing - 2) << isKa1 << int(opens);
  }
}

/// The system's page lies over whatever scene developers jump to until it is told to go.
TEST(HandbookTest, AnOpenPageGoesWhenTheStoryGoesOnElsewhere) {
  using Page = Game::PbRequest::PbMode;
  Player player;
  bool hasLeft = false;
  player.PlayGame = [&, hasJumped = false](const Game::UpdateFrame& frame) mutable {
    int current = frame.PbState.Current;
    bool isSystem = current == int(Page::System);
    if (current == int(Page::Top)) player.Add(Game::PbRequest{.Mode = Page::System});
    if (isSystem && !std::exchange(hasJumped, true))
      player.Add(Game::SelectMenuRequest{.Mode = Game::SelectMenuRequest::Mode::Scene, .Chapter = 3, .Scene = 18});
    hasLeft |= isSystem && hasJumped && frame.Ka1PbCommon.PbData.PageOutCount;
    return hasJumped ? -1 : int(Game::KaCtrl::CtrlShowHandbook);
  };
  player.Play("handbook\nsay | One.\nwait 1000\nscene Later\n  chapter 3 18\n  choose\n    * Later | Again\n");
  EXPECT_EQ(player.Seen, (Strings{"1 answers"}));
  EXPECT_TRUE(hasLeft);
}

/// What an evening has told of people belongs to it, as its clues do. Whatever was played tells it elsewhere.
TEST(HandbookTest, PeopleArentKnownBeforeTheyAreMetAgain) {
  using enum Game::KaCtrl;
  using Page = Game::PbRequest::PbMode;
  struct {
    std::string Beginning, Pages;
  } rows[] = {{"title river", "1 pages 1"},
              {"title river\n  chapter 8 25", "1 pages 2"},  // beside the evening
              {"room river", "1 pages 2"}};                  // as saves from before
  for (auto& [beginning, pages] : rows) {
    auto story =
        "handbook\ntable people\nren | Thirty-four\nren-1 Start | On the river.\nren-2 Later | Still there.\n"
        "scene Start\n  " +
        beginning + "\n  say | One.\nscene Later\n  choose\n    * Start | Again\n";
    Player first;
    first.KeepsFile = true;
    first.Play(story);
    Player again;
    again.PlayGame = [&](const Game::UpdateFrame& frame) {
      if (int(frame.Ka1SystemDialog.Mode) > 0) return int(CtrlMenuEnter);  // a new story
      if (frame.ScriptCtr.FlashAnimCtr[5] != 1 && frame.PbState.Current == 255) return -1;
      if (frame.PbState.Current == int(Page::Top)) again.Add(Game::PbRequest{.Mode = Page::Report});
      if (frame.PbState.Current == int(Page::Report)) again.Add(Game::TerminateRequest{});
      return int(CtrlShowHandbook);
    };
    again.Play(story);
    EXPECT_EQ(again.Seen.back(), pages) << beginning;
  }
}

TEST(HandbookTest, WhoeverHearsTheQuestionAgainIsBackAtTheirTicket) {
  constexpr size_t tickets = size_t(GameKa2::Ka2PbRequest::PbMode::Kotodama);
  constexpr int open = 5;
  Player player;
  player.IsKa1 = false;
  std::vector<int> cursors;
  player.PlayGame = [&, wasOpen = false, hasAsked = false](const Game::UpdateFrame& frame) mutable {
    auto& pages = frame.Ka2PocketBook.PbEventState;
    bool isOpen = pages.size() > tickets && pages[tickets] == open;
    int cursor = frame.Ka2Progress.SelectCursor;
    if (!std::exchange(wasOpen, isOpen) && isOpen) cursors.push_back(cursor);
    if (!isOpen) return -1;
    if (cursor == 0) player.Add(GameKa2::Ka2KotodamaViewRequest{.Select = true, .SelectId = 2});
    else if (!std::exchange(hasAsked, true)) player.Add(GameKa2::Ka2KotodamaViewRequest{.LeftItem = true});
    else player.Add(GameKa2::Ka2KotodamaViewRequest{.Post = true});
    return 0;
  };
  player.Play(R"(
handbook
table clues
light | No light
halt | The closed halt
scene Start
  gain light
  gain halt
  say | There's nothing there.
  present
    * right halt
    * Wrong
  room won
  choose
    * Start | Again
scene Wrong
  back
)");
  EXPECT_EQ(cursors, (std::vector{0, 1}));
  EXPECT_EQ(player.Seen.back(), "1 answers");
}

/// In the first title it is the first row, and nobody's answer.
TEST(HandbookTest, TheQuestionIsAskedAgain) {
  Player player;
  player.PlayGame = [&, wasOpen = false, times = 0](const Game::UpdateFrame& frame) mutable {
    bool isOpen = frame.Ka1PbKotodama.Mode == decltype(frame.Ka1PbKotodama.Mode)::PbListModeList;
    if (!isOpen) return wasOpen = false, -1;
    if (!std::exchange(wasOpen, true)) ++times;
    player.Add(Game::KotodamaViewRequest{.Select = true, .SelectId = times == 1 ? 1000 : 1, .Post = true});
    return 0;
  };
  player.Play(R"(
handbook
table clues
light | No light
light. | It was dark.
scene Start
  gain light
  say | Why?
  present
    * right light
    * Wrong
  room won
  choose
    * Start | Again
scene Wrong
  room wrong
  back
)");
  std::erase_if(player.Seen, [](auto& seen) { return seen == "It was dark."; });
  EXPECT_EQ(player.Seen, (Strings{"notice", "1000 Question", "1 No light", "Why?", "1000 Question", "1 No light",
                                  "Why?", "won", "1 answers"}));
}

/// A picture that stands alone shows after a while that it waits; not so the handbook's pages.
TEST(HandbookTest, NothingOfThePictureLiesOnThePages) {
  using enum Game::KaCtrl;
  for (bool isKa1 : {true, false}) {
    Player player;
    player.IsKa1 = isKa1;
    int seen = 0, pages = 0;
    player.Touch = [&](const Game::UpdateFrame& frame) {
      constexpr int most = 30;
      bool isMarked = !player.TakeSprites("mark").empty();
      bool isOpen = isKa1 ? frame.PbState.Current != 255 : int(frame.ScriptCtr.Ka2MenuState) != 0;
      seen += isMarked && !isOpen;
      EXPECT_FALSE(isMarked && isOpen) << isKa1;
      if (isOpen && ++pages == most) player.Add(Game::TerminateRequest{});
    };
    player.PlayGame = [&](auto&) { return seen > 0 ? int(CtrlShowHandbook) : 0; };
    player.Play("handbook\nnext mark 1600 900 dip\nscene Start\n  room river\n  wait tap\n");
    EXPECT_GT(pages, 0) << isKa1;
  }
}

/// Somebody else has spoken meanwhile.
TEST(HandbookTest, WhoAsksIsSeenAgainWithTheQuestion) {
  Player player;
  std::vector<bool> isTokuSeen;  // each time that an answer is wanted
  player.PlayGame = [&, wasOpen = false](const Game::UpdateFrame& frame) mutable {
    bool isOpen = frame.Ka1PbKotodama.Mode == decltype(frame.Ka1PbKotodama.Mode)::PbListModeList;
    if (!isOpen) return wasOpen = false, -1;
    if (!std::exchange(wasOpen, true)) isTokuSeen.push_back(player.IsSeen("toku"));
    constexpr int wrong = 2, question = 1000, right = 1, answers[] = {wrong, question, right};
    player.Add(Game::KotodamaViewRequest{
        .Select = true, .SelectId = answers[std::min<size_t>(isTokuSeen.size(), 3) - 1], .Post = true});
    return 0;
  };
  player.Play(R"(
handbook
table clues
light | No light
mist | Mist
scene Start
  gain light
  gain mist
  show fumi
  say | Why?
  present
    * right light
    * Wrong
  room won
  choose
    * Start | Again
scene Wrong
  show toku
  say | No.
  back
)");
  EXPECT_EQ(isTokuSeen, (std::vector{false, true, false}));
}

/// The same where no page hides who stands there. Whoever just reads on comes through all answers to the right one.
TEST(HandbookTest, WhoAsksStandsBesideTheAnswers) {
  using enum Game::KaCtrl;
  constexpr int pause = 30;
  Player player;
  player.HasScreens = false;
  std::vector<std::u16string> answers;
  player.PlayGame = [&, frames = 0](auto&) mutable {
    if (++frames % pause != 0) return 0;
    if (player.ChosenRow.empty()) return int(CtrlMessNext);
    if (player.ChosenRow == u"Again") player.Add(Game::TerminateRequest{});
    else EXPECT_TRUE(player.IsSeen("fumi"));
    answers.push_back(player.ChosenRow);
    return int(CtrlMenuEnter);
  };
  player.Play(R"(
handbook
table clues
light | No light
mist | Mist
scene Start
  gain light
  gain mist
  show fumi
  say | Why?
  present
    * right mist
    * Wrong
  choose
    * Start | Again
scene Wrong
  show toku
  say | No.
  back
)");
  EXPECT_EQ(answers, (std::vector<std::u16string>{u"Question", u"Nolight", u"Mist", u"Again"}));
}

/// The handbook tells how to play what is running: a game, also while a scene answers it, or else the story.
TEST(HandbookTest, RulesAreReadAgain) {
  using enum Game::KaCtrl;
  Player player;
  std::vector<int> times;  // that each of them was there
  player.PlayGame = [&, asked = 0, wasActive = false, hasMoved = false](const Game::UpdateFrame& frame) mutable {
    bool isGame = frame.TrialData.Mode == decltype(frame.TrialData.Mode)::ModeCriminalSelectGame;
    bool isActive = frame.Ka1HsSystemGuideFra.IsActive;
    if (!std::exchange(wasActive, isActive) && isActive) times.push_back(0);
    if (isActive) return ++times.back(), int(CtrlPause);
    if (frame.PbState.Current == int(Game::PbRequest::PbMode::Top)) {
      EXPECT_TRUE(frame.ScriptData.FlgData[Game::SCDATA_FLG_POCKET_BOOK] & Game::SCDATA_FLG_PB_CONTROL);
      player.Add(Game::HelpRequest{.Open = true});
      return int(CtrlMenuBack);
    }
    bool isSpeaking = frame.ScriptCtr.FlashAnimCtr[5] == 1, isAnswered = player.Seen.size() == 3;
    if (isSpeaking && asked == isAnswered) return ++asked, int(CtrlShowHandbook);
    if (isGame) hasMoved = !hasMoved;
    return isGame ? int(hasMoved ? CtrlMenuRight : CtrlMenuEnter) : -1;
  };
  player.Play(R"(
handbook
table help
story | Read on.
pick | Choose one.
scene Start
  say | One.
  room river
  pick
    * right toku if asked
    * Toku toku
  room landing
  choose
    * Start | Again
scene Toku
  set asked
  say | Not me.
  room toku
  back
)");
  EXPECT_EQ(player.Seen, (Strings{"Read on.", "river", "Choose one.", "Choose one.", "toku", "landing", "1 answers"}));
  ASSERT_EQ(times.size(), 3u);
  EXPECT_GT(times[1], times[0] + 10) << "only what comes by itself outlasts stray taps";
  EXPECT_EQ(times[2], times[0]);
}

/// What a player with a controller reads on one page: each row with its text, whether "bo" or "ann" is beside it, and
/// "!" where a press makes somebody speak.
static Strings ReadPlainPage(const std::u16string& page) {
  using enum Game::KaCtrl;
  Player player;
  player.HasScreens = player.IsKa1 = false;
  Strings rows;
  player.PlayGame = [&, time = 0, isOpen = false](auto&) mutable {
    constexpr int pause = 30;
    if (++time % pause != 0) return 0;
    if (player.ChosenRow.empty()) return int(CtrlShowHandbook);
    if (!isOpen) return isOpen = player.ChosenRow == page, int(isOpen ? CtrlMenuEnter : CtrlMenuDown);
    std::string text;
    for (auto letter : player.ChosenRow + u": " + player.Speech)
      if (letter < 0x80) text += char(letter);
    for (auto person : {"bo", "ann"})
      if (player.IsSeen(person)) text += fmt::format(" ({})", person);
    if (player.IsSeen("hint-listen@pad")) text += "!";
    if (rows.empty() || rows.front() != text) rows.push_back(text);
    else player.Add(Game::TerminateRequest{});
    return int(CtrlMenuDown);
  };
  player.Play(R"(
handbook
hints 1680 696 1824
person bo 1 3
  en bo
table people
bo | Fifty
bo-1 Start | Lifts a lamp.
ann | Ten
ann-1 Start | Is never seen.
table friendships
bo river | An hour
bo. | We talk.
table rules
first | Have a ticket.
first. | The goat ate hers.
second | Be quick.
third | Don't wave.
third. | I used a lamp.
table places
river - bo | River
river. | It is wet.
hill - | Hill
hill. | It is steep.
town - | Town
table pet
hungry | Leaf.
scene Start
  wait 0.1
  room hill
  show bo-glad
  say | One.
  choose
    * Start | Again
)");
  return rows;
}

TEST(HandbookTest, AControllersListsTellWhatThePagesDo) {
  EXPECT_EQ(ReadPlainPage(u"People"), (Strings{"bo: AgeFifty (bo)!", "Liftsalamp.: Liftsalamp. (bo)!", "ann: AgeTen",
                                               "Isneverseen.: Isneverseen."}));
  EXPECT_EQ(ReadPlainPage(u"Rules"), (Strings{"1.Haveaticket.: Haveaticket.Thegoatatehers.", "2.Bequick.: Bequick.",
                                              "3.Don'twave.: Don'twave.Iusedalamp."}))
      << "numbered as the story speaks of them";
  EXPECT_EQ(ReadPlainPage(u"Map"), (Strings{"Hill: Itissteep.Yourehere.", "Town: ", "River: Itiswet.bo"}))
      << "begins where the player is";
  EXPECT_EQ(ReadPlainPage(u"Thematchbox"), (Strings{"GivesomethingCleanup: Leaf.Amealcostsone.Thereare0."}));
}

}  // namespace Kas::Standin
