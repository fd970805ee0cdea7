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

/// The handbook's pages show what the player has learned, and whom they have met.
TEST(HandbookTest, TheHandbookIsFilledFromTheTables) {
  using enum Game::KaCtrl;
  using Page = Game::PbRequest::PbMode;
  Player player;
  int chapter = 0;
  bool offersRules = false;
  player.ChooseControl = [&, last = -1, page = 0](const Game::UpdateFrame& frame) mutable {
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
  EXPECT_FALSE(offersRules) << "a story without rules has no page for them";
}

/// The text is there while the book closes, not only afterwards.
TEST(HandbookTest, TheSpeechIsVisibleWhileTheBookCloses) {
  using enum Game::KaCtrl;
  constexpr std::pair<bool, Game::KaCtrl> cases[] = {
      {true, CtrlShowHandbook}, {false, CtrlShowHandbook}, {false, CtrlSelect}};  // the last control opens only the log
  for (auto [isKa1, control] : cases) {
    Player player;
    player.IsKa1 = isKa1;
    int closingFrames = 0, speechFrames = 0;
    bool hasLog = false;
    player.OnFrame = [&](const Game::UpdateFrame& frame) {
      auto& pages = frame.Ka2PocketBook.PbEventState;
      bool isClosing = frame.ScriptCtr.MenuState == 4 || (!isKa1 && std::count(pages.begin(), pages.end(), 4) > 0);
      auto& menus = frame.Ka2PocketBook.PbMenuState;
      bool isLogOpen = std::count(menus.begin(), menus.end(), 3) > 0;
      hasLog |= isLogOpen;
      isClosing |= hasLog && !isLogOpen && int(frame.ScriptCtr.Ka2MenuState) == 1;
      closingFrames += isClosing;
      speechFrames += isClosing && !player.Speech.empty();
    };
    player.ChooseControl = [&, control = control, frames = 0](auto&) mutable {
      constexpr int openAt = 50, closeFrom = 100;
      if (++frames > 200) player.Add(Game::TerminateRequest{});
      return frames == openAt ? int(control) : frames > closeFrom && frames % 10 == 0 ? int(CtrlMenuBack) : 0;
    };
    player.Play("handbook\nscene Start\n  chapter 1 17\n  room river\n  say | Here.\n  wait 1000\n");
    EXPECT_GT(closingFrames, 10) << int(control);
    EXPECT_GE(speechFrames, closingFrames - 2) << isKa1 << int(control);
  }
}

/// When developers jump to another scene, an open page of the system would cover it until the page is told to close.
TEST(HandbookTest, AnOpenPageClosesWhenTheStoryGoesOnElsewhere) {
  using Page = Game::PbRequest::PbMode;
  Player player;
  bool hasClosed = false;
  player.ChooseControl = [&, hasJumped = false](const Game::UpdateFrame& frame) mutable {
    int current = frame.PbState.Current;
    bool isSystem = current == int(Page::System);
    if (current == int(Page::Top)) player.Add(Game::PbRequest{.Mode = Page::System});
    if (isSystem && !std::exchange(hasJumped, true))
      player.Add(Game::SelectMenuRequest{.Mode = Game::SelectMenuRequest::Mode::Scene, .Chapter = 3, .Scene = 18});
    hasClosed |= isSystem && hasJumped && frame.Ka1PbCommon.PbData.PageOutCount;
    return hasJumped ? -1 : int(Game::KaCtrl::CtrlShowHandbook);
  };
  player.Play("handbook\nsay | One.\nwait 1000\nscene Later\n  chapter 3 18\n  choose\n    * Later | Again\n");
  EXPECT_EQ(player.Seen, (Strings{"1 answers"}));
  EXPECT_TRUE(hasClosed);
}

/// The facts about people that an evening has told belong to that evening, like its clues. Outside of an evening,
/// everything that was ever played counts.
TEST(HandbookTest, PeopleArentKnownBeforeTheyAreMetAgain) {
  using enum Game::KaCtrl;
  using Page = Game::PbRequest::PbMode;
  struct {
    std::string Beginning, Pages;
  } rows[] = {{"title river", "1 pages 1"},
              {"title river\n  chapter 8 25", "1 pages 2"},  // outside of the evening
              {"room river", "1 pages 2"}};                  // as in saves of older versions
  for (auto& [beginning, pages] : rows) {
    auto story =
        "handbook\ntable people\nren | Thirty-four\nren-1 Start | On the river.\nren-2 Later | Still there.\n"
        "scene Start\n  " +
        beginning + "\n  say | One.\nscene Later\n  choose\n    * Start | Again\n";
    Player first;
    first.KeepsProfile = true;
    first.Play(story);
    Player second;
    second.ChooseControl = [&](const Game::UpdateFrame& frame) {
      if (int(frame.Ka1SystemDialog.Mode) > 0) return int(CtrlMenuEnter);  // a new story
      if (frame.ScriptCtr.FlashAnimCtr[5] != 1 && frame.PbState.Current == 255) return -1;
      if (frame.PbState.Current == int(Page::Top)) second.Add(Game::PbRequest{.Mode = Page::Report});
      if (frame.PbState.Current == int(Page::Report)) second.Add(Game::TerminateRequest{});
      return int(CtrlShowHandbook);
    };
    second.Play(story);
    EXPECT_EQ(second.Seen.back(), pages) << beginning;
  }
}

TEST(HandbookTest, TheChosenTicketIsKeptWhileTheQuestionIsHeardAgain) {
  constexpr size_t tickets = size_t(GameKa2::Ka2PbRequest::PbMode::Kotodama);
  constexpr int open = 5;
  Player player;
  player.IsKa1 = false;
  std::vector<int> cursors;
  player.ChooseControl = [&, wasOpen = false, hasAsked = false](const Game::UpdateFrame& frame) mutable {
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

/// In title 1, the question is the first row, and counts as no answer.
TEST(HandbookTest, HearingTheQuestionAgainCountsAsNoAnswer) {
  Player player;
  player.ChooseControl = [&, wasOpen = false, visits = 0](const Game::UpdateFrame& frame) mutable {
    bool isOpen = frame.Ka1PbKotodama.Mode == decltype(frame.Ka1PbKotodama.Mode)::PbListModeList;
    if (!isOpen) return wasOpen = false, -1;
    if (!std::exchange(wasOpen, true)) ++visits;
    player.Add(Game::KotodamaViewRequest{.Select = true, .SelectId = visits == 1 ? 1000 : 1, .Post = true});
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

/// When a picture stands alone, a mark appears after a while to ask for a tap. It must not show on the handbook's
/// pages.
TEST(HandbookTest, TheTapMarkIsHiddenOnPages) {
  using enum Game::KaCtrl;
  for (bool isKa1 : {true, false}) {
    Player player;
    player.IsKa1 = isKa1;
    int markedFrames = 0, pageFrames = 0;
    player.OnFrame = [&](const Game::UpdateFrame& frame) {
      constexpr int enough = 30;
      bool isMarked = !player.TakeSprites("mark").empty();
      bool isOpen = isKa1 ? frame.PbState.Current != 255 : int(frame.ScriptCtr.Ka2MenuState) != 0;
      markedFrames += isMarked && !isOpen;
      EXPECT_FALSE(isMarked && isOpen) << isKa1;
      if (isOpen && ++pageFrames == enough) player.Add(Game::TerminateRequest{});
    };
    player.ChooseControl = [&](auto&) { return markedFrames > 0 ? int(CtrlShowHandbook) : 0; };
    player.Play("handbook\nnext mark 1600 900 dip\nscene Start\n  room river\n  wait tap\n");
    EXPECT_GT(pageFrames, 0) << isKa1;
  }
}

/// The person who asks is shown again, though somebody else has spoken meanwhile.
TEST(HandbookTest, TheAskerIsShownAgainWithTheQuestion) {
  Player player;
  std::vector<bool> isTokuSeen;  // each time that an answer is wanted
  player.ChooseControl = [&, wasOpen = false](const Game::UpdateFrame& frame) mutable {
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

/// With a controller, no page hides the person who asks. A player who only presses the button again and again gets
/// through all answers to the right one.
TEST(HandbookTest, TheAskerIsShownBesideTheAnswers) {
  using enum Game::KaCtrl;
  constexpr int pause = 30;
  Player player;
  player.HasScreens = false;
  std::vector<std::u16string> answers;
  player.ChooseControl = [&, frames = 0](auto&) mutable {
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

/// The handbook explains how to play what is running: a game, also while a scene answers it, or else the story.
TEST(HandbookTest, TheHandbookExplainsWhatIsRunning) {
  using enum Game::KaCtrl;
  Player player;
  std::vector<int> durations;  // for how long each help was open
  player.ChooseControl = [&, requests = 0, wasActive = false,
                          hasMoved = false](const Game::UpdateFrame& frame) mutable {
    bool isGame = frame.TrialData.Mode == decltype(frame.TrialData.Mode)::ModeCriminalSelectGame;
    bool isActive = frame.Ka1HsSystemGuideFra.IsActive;
    if (!std::exchange(wasActive, isActive) && isActive) durations.push_back(0);
    if (isActive) return ++durations.back(), int(CtrlPause);
    if (frame.PbState.Current == int(Game::PbRequest::PbMode::Top)) {
      EXPECT_TRUE(frame.ScriptData.FlgData[Game::SCDATA_FLG_POCKET_BOOK] & Game::SCDATA_FLG_PB_CONTROL);
      player.Add(Game::HelpRequest{.Open = true});
      return int(CtrlMenuBack);
    }
    bool isSpeaking = frame.ScriptCtr.FlashAnimCtr[5] == 1, isAnswered = player.Seen.size() == 3;
    if (isSpeaking && requests == isAnswered) return ++requests, int(CtrlShowHandbook);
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
  ASSERT_EQ(durations.size(), 3u);
  EXPECT_GT(durations[1], durations[0] + 10) << "only help that opens by itself outlasts stray taps";
  EXPECT_EQ(durations[2], durations[0]);
}

/// Returns what a player with a controller reads on one page: each row with its text, whether "bo" or "ann" is next to
/// it, and "!" where a press makes somebody speak.
static Strings ReadPlainPage(const std::u16string& page) {
  using enum Game::KaCtrl;
  Player player;
  player.HasScreens = player.IsKa1 = false;
  Strings rows;
  player.ChooseControl = [&, frames = 0, isOpen = false](auto&) mutable {
    constexpr int pause = 30;
    if (++frames % pause != 0) return 0;
    if (player.ChosenRow.empty()) return int(CtrlShowHandbook);
    if (!isOpen) return isOpen = player.ChosenRow == page, int(isOpen ? CtrlMenuEnter : CtrlMenuDown);
    std::string text;
    for (auto character : player.ChosenRow + u": " + player.Speech)
      if (character < 0x80) text += char(character);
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

TEST(HandbookTest, AControllersListsSayTheSameAsThePages) {
  EXPECT_EQ(ReadPlainPage(u"People"), (Strings{"bo: AgeFifty (bo)!", "Liftsalamp.: Liftsalamp. (bo)!", "ann: AgeTen",
                                               "Isneverseen.: Isneverseen."}));
  EXPECT_EQ(ReadPlainPage(u"Rules"), (Strings{"1.Haveaticket.: Haveaticket.Thegoatatehers.", "2.Bequick.: Bequick.",
                                              "3.Don'twave.: Don'twave.Iusedalamp."}))
      << "the rules have the numbers by which the story refers to them";
  EXPECT_EQ(ReadPlainPage(u"Map"), (Strings{"Hill: Itissteep.Yourehere.", "Town: ", "River: Itiswet.bo"}))
      << "the map begins where the player is";
  EXPECT_EQ(ReadPlainPage(u"Thematchbox"), (Strings{"GivesomethingCleanup: Leaf.Amealcostsone.Thereare0."}));
}

}  // namespace Kas::Standin
