#include <fmt/format.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <set>

#include "protocol/game/Link.h"
#include "protocol/game/Pocketbook.h"
#include "protocol/game/PocketbookLists.h"
#include "standin/Canvas.h"
#include "standin/Kept.h"
#include "standin/Script.h"
#include "tests/standin/Player.h"

namespace Kas::Standin {

constexpr const char* story = R"(
person nao
  en Nao
scene Morning
  room river
  say nao
    en Good morning.
scene Ask
  choose
    * Asked unless asked
      en Ask
    * Evening
      en Leave
scene Asked
  set asked 3
  autosave
  if asked > 2 Ask
  room never
scene Evening
  room landing
  say
    en Good night.
  end
)";

TEST(PlayTest, FollowsTheAnswers) {
  Player player({1, 1});
  player.Play(story);
  EXPECT_EQ(player.Seen, (Strings{"river", "2 answers", "1 answers", "landing", "river", "2 answers"}));
  EXPECT_FALSE(player.AutoSaved.empty());
}

/// On a slow disk the window's picture takes a while. Who presses on meanwhile misses nothing.
TEST(PlayTest, NobodyReadsOnBeforeTheWindowIsThere) {
  Player player({1});
  player.PicturesTake = 60;
  std::set<std::u16string> read;
  player.Touch = [&](auto&) { read.insert(player.Speech); };
  player.Play("window plate 180 828 unroll\nscene Start\n  say | One.\n  say | Two.\n  choose\n    * Start | Again\n");
  EXPECT_TRUE(read.contains(u"One.") && read.contains(u"Two."));
}

/// Also when the player was there before: "Continue" would lead to the story that was left.
TEST(PlayTest, ANewStoryIsSavedFromItsFirstWords) {
  constexpr int openMenu = int(Game::KaCtrl::CtrlShowHandbook), backToTitle = 3;
  Player player({backToTitle}, {openMenu});
  player.PlayGame = [](const Game::UpdateFrame& frame) {  // yes, it begins anew
    return int(frame.Ka1SystemDialog.Mode) != 0 ? int(Game::KaCtrl::CtrlMenuEnter) : -1;
  };
  player.Play(R"(
scene Start
  title river
  room jetty
  say | Here.
  choose
    * Start | Again
)");
  EXPECT_EQ(player.AutoSaved.size(), 4u) << "at the words, as the menu opens, at the words again, before the answer";
}

TEST(PlayTest, SavesFromItsMenuAndGoesOnFromASave) {
  constexpr int openMenu = int(Game::KaCtrl::CtrlShowHandbook), save = 1, load = 2;
  std::string url, data;
  auto choose = [&](std::string page) {
    url = page;
    return Game::SaveDataSelectRequest{.Selected = true, .Data = data, .SlotNumber = 3};
  };
  Player saver({save, 1}, {openMenu}, choose);
  saver.Play(story);
  EXPECT_EQ(url, "SaveDataSelectPage?mode=save");
  EXPECT_NE(saver.Saved, "");

  data = saver.AutoSaved.back();  // made after the first answer
  Player loader({load}, {openMenu}, choose);
  loader.Play(story);
  EXPECT_EQ(url, "SaveDataSelectPage");
  EXPECT_EQ(loader.Seen, (Strings{"river", "4 answers", "1 answers"}));
}

/// It came down before them, and meant them.
TEST(PlayTest, AFingerThatLiftsRightAfterTheLastLettersDoesntTakeThemAway) {
  for (bool isFinger : {true, false}) {
    SCOPED_TRACE(isFinger);
    Player player;
    if (!isFinger) player.Besides = int(Game::KaCtrl::CtrlCircle);
    int shown = 0;
    player.PlayGame = [&](auto&) {
      bool isWritten = player.Speech.ends_with(u"too.");
      shown += 2 * isWritten;  // it's asked in every second frame
      return int(isWritten ? Game::KaCtrl::CtrlMessNext : Game::KaCtrl::CtrlSquare);
    };
    player.Play("scene Start\n  room river\n  say | She is on it, too.\n  choose\n    * Start | Again");
    EXPECT_EQ(shown > 10, isFinger) << shown;
  }
}

/// "Continue" would lead from the title to the title.
TEST(PlayTest, WhatTheTitleAsksIsNoPlaceToGoOnFrom) {
  Player player;
  player.Play(R"(
scene Start
  title river
  if asked Start
  choose
    * Start
      en Once more
)");
  EXPECT_EQ(player.Seen.back(), "1 answers");
  EXPECT_TRUE(player.AutoSaved.empty());
}

/// Where the menu stays beside a choice, the first title's screens cut longer words.
TEST(PlayTest, ChoicesBesideTheMenuAreShownWhole) {
  Script script(ReadStory("ka1"));
  int choices = 0;
  for (auto& line : script.Lines) {
    if (line.Command != "choose" || line.Get(0) != "menu") continue;
    ++choices;
    for (auto& option : line.Options)
      for (auto& text : option.Text) EXPECT_LE(ToUtf16(text).size(), uint8_t(text[0]) < 0x80 ? 17u : 8u) << text;
  }
  EXPECT_EQ(choices, 2);
}

/// "Continue" would tell them once more, and lead back to the title.
TEST(PlayTest, TheLastWordsAreNoPlaceToGoOnFrom) {
  Player player;
  player.Play(R"(
scene Start
  title river
  unless finished Evening
  choose
    * Start | Again
scene Evening
  room reading
  say
    en Here one can go on.
  room landing
  if asked Over
  say
    en That was all.
scene Over
  end
)");
  EXPECT_EQ(player.AutoSaved.size(), 1u);
}

/// After an end, a new story may be one beside the evening: whoever chooses the evening is warned, and nobody else.
TEST(PlayTest, OnlyWhoeverWouldLoseTheirPlaceIsAskedForIt) {
  constexpr const char* twice = R"(
scene Start
  title river
  unless finished Evening
  choose
    * Anew if begun
      en Once more
    * Evening unless begun
      en Once more
    * Beside
      en Something else
scene Anew
  choose
    * Evening
      en Replace the autosave
scene Evening
  room landing
  autosave
  if finished Pause
  end
scene Pause
  choose
    * Evening
      en Go on
scene Beside
  end aside
)";
  Player first({1});
  first.KeepsFile = true;
  first.Play(twice);
  EXPECT_EQ(first.Seen, (Strings{"river", "landing", "2 answers", "landing", "1 answers"}));
  Player again({2, 1});
  again.Play(twice);
  EXPECT_EQ(again.Seen, (Strings{"river", "2 answers", "2 answers", "1 answers"}));
  EXPECT_TRUE(again.AutoSaved.empty()) << "the question itself has replaced it";
}

/// Who thinks better of it finds the title as it was left. After a story, it begins at its first row again.
TEST(PlayTest, TheTitleKeepsItsRowUntilAStoryHasBegun) {
  using enum Game::KaCtrl;
  constexpr const char* story = R"(
scene Start
  title river
  choose
    * Evening if begun | Anew
    * Evening unless begun | Evening
    * Evening | Morning
    * Return | Back
scene Evening
  room landing
  unless finished Night
  say | One.
  choose
    * Evening | Again
    * Evening | Once more
    * Night | Home
scene Night
  end
scene Return
  end aside
)";
  Player first({1, 1});
  first.KeepsFile = true;
  first.Play(story);

  Player again;
  again.HasScreens = false;
  using Rows = std::vector<std::u16string>;
  Rows rows, wanted{u"Newstory", u"Back", u"Newstory", u"Anew", u"Home"};
  again.PlayGame = [&, frames = 0](auto&) mutable {
    constexpr int patience = 30;
    if (++frames % patience != 0) return 0;
    if (again.ChosenRow.empty()) return int(CtrlMessNext);
    rows.push_back(again.ChosenRow);
    if (wanted.empty()) return again.Add(Game::TerminateRequest{}), 0;
    if (again.ChosenRow != wanted.front()) return int(CtrlMenuDown);
    wanted.erase(wanted.begin());
    return int(CtrlMenuEnter);
  };
  again.Play(story);
  EXPECT_EQ(rows, (Rows{u"Continue", u"Newstory", u"Anew", u"Morning", u"Back", u"Newstory", u"Anew", u"Again",
                        u"Oncemore", u"Home", u"Newstory"}));
}

/// The evening's place is kept beside it.
TEST(PlayTest, ContinueLeadsToWhereThePlayerWasLast) {
  constexpr int goOn = 1, newStory = 2;
  constexpr const char* twoPlaces = R"(
scene Start
  title river
  chapter 1 17
  autosave
  room reading
  choose
    * Days
      en Ten days
scene Days
  chapter 8 25
  set "game day" 2
  autosave
  room season
  choose
    * Start
      en Leave
)";
  for (bool isKa1 : {true, false}) {
    SCOPED_TRACE(isKa1);
    auto play = [&](int button, std::deque<int> choices, bool isLast = false) {
      Player player(std::move(choices));
      player.IsKa1 = isKa1;
      player.TitleButton = button;
      player.Ka2TitleRow = 3 - button;  // there the new story comes first
      player.KeepsFile = !isLast;
      player.Play(twoPlaces);
      return player.Seen;
    };
    play(newStory, {});
    EXPECT_EQ(play(goOn, {1}), (Strings{"river", "reading", "1 answers", "season", "1 answers"}));
    EXPECT_EQ(play(goOn, {}, true), (Strings{"river", "season", "1 answers"}));
  }
}

/// Before ten days begin anew, there are still the former ones.
TEST(PlayTest, ASaveBesideTheEveningLeavesTheTenDaysAlone) {
  constexpr int openMenu = int(Game::KaCtrl::CtrlShowHandbook), save = 1;
  auto file = GetStoryFile(getpid(), ".kept");
  {
    Kept kept(file);
    kept.SetSave("season", "day 7");
    kept.Write();
  }
  Player player({save}, {openMenu}, [](auto) { return Game::SaveDataSelectRequest{.Selected = true}; });
  player.KeepsFile = true;
  player.Play("scene Start\n  chapter 8 25\n  room river\n  say | Here.\n  choose\n    * Start | Again");
  EXPECT_NE(player.Saved, "");
  EXPECT_EQ(Kept(file).GetSave("season"), "day 7");
  std::filesystem::remove(file);
}

/// "Continue" is lit where it leads somewhere, if only to the ten days, which leave no save.
TEST(PlayTest, TheSecondTitleContinuesTheTenDaysAlone) {
  constexpr int goOn = 2;
  for (bool isOver : {true, false}) {
    auto story = fmt::format(
        "scene Start\n  title river\n  chapter 8 44\n  set \"game day\" 2\n  {}\n  room season\n  choose\n    * Start "
        "| "
        "Leave\n",
        isOver ? "set \"game over\" 1" : "autosave");
    Player first;
    first.IsKa1 = false;
    first.KeepsFile = true;
    first.Play(story);
    bool canContinue = false;
    Player again;
    again.IsKa1 = false;
    again.Ka2TitleRow = isOver ? 1 : goOn;
    again.Touch = [&](auto& frame) {
      for (auto& data : frame.Ka2Savedata.ScrData) canContinue |= data.Status >> Game::SCDATA_STATUS_CONTINUE & 1;
    };
    again.Play(story);
    EXPECT_EQ(canContinue, !isOver);
    EXPECT_EQ(again.Seen, (Strings{"river", "season", "1 answers"}));
  }
}

TEST(PlayTest, AMenuClosesWhenTheStoryGoesOnElsewhere) {
  constexpr int openMenu = int(Game::KaCtrl::CtrlShowHandbook), save = 1;
  Player player({save}, {openMenu}, [](const std::string&) { return Game::SaveDataSelectRequest{}; });
  player.Play(R"(
scene Start
  on request Game.SaveDataSelectRequest Away
  say
    en Wait.
scene Away
  room river
  choose
    * Away
      en Stay
)");
  EXPECT_EQ(player.Seen, (Strings{"4 answers", "river", "1 answers"}));
  EXPECT_FALSE(player.IsMenuOpen);
}

TEST(PlayTest, SkipsOnlyWhatWasReadAndStopsAtAChaptersCard) {
  constexpr const char* chapters = R"(
scene Morning
  say
    en One.
  say
    en Two.
  chapter 1 2
  say
    en Three.
  room river
  chapter 1 3
  announce chapter-1
  say
    en Four.
  choose
    * Morning
      en Again
)";
  Player newcomer;
  newcomer.HoldsSkip = true;
  newcomer.Play(chapters);
  EXPECT_EQ(newcomer.Seen, (Strings{"it never ends"}));
  Player reader;
  reader.KeepsFile = true;
  reader.Play(chapters);
  EXPECT_EQ(reader.Seen, (Strings{"river", "chapter-1", "1 answers"}));
  Player again;
  again.HoldsSkip = true;
  again.Play(chapters);
  EXPECT_EQ(again.Seen, (Strings{"river", "chapter-1", "it never ends"}));
}

/// The first title has a button that shows it, the second one a sign.
TEST(PlayTest, WhoeverHasButtonsReadsThatTheStoryGoesOnByItself) {
  using enum Game::KaCtrl;
  for (bool isKa1 : {true, false}) {
    Player player;
    player.IsKa1 = isKa1;
    player.PlayGame = [hasBegun = false](const Game::UpdateFrame& frame) mutable {
      bool isSpeaking = frame.ScriptCtr.FlashAnimCtr[5] == 1;
      return int(isSpeaking && !std::exchange(hasBegun, true) ? CtrlMessAuto : CtrlSquare);
    };
    player.Play(R"(
hints 1680 696 1824
scene Start
  say | One.
  choose
    * Start | Again
)");
    Strings expected{"hint-auto@keys", "hint-auto@pad", "1 answers"};
    EXPECT_EQ(player.Seen, isKa1 ? Strings{"1 answers"} : expected);
  }
}

/// The button for it stays beside a question.
TEST(PlayTest, WhoeverIsAskedCanLetTheStoryGoOnByItself) {
  using enum Game::KaCtrl;
  Player player({1});
  bool wasAsked = false;
  player.Touch = [&](auto& frame) {
    bool isAsked = frame.ScriptCtr.SelectMode == 3;  // with the next frame
    wasAsked |= isAsked;
    player.Held = isAsked ? int(CtrlMessAuto) : -1;
  };
  player.PlayGame = [&](auto&) { return wasAsked ? int(CtrlSquare) : -1; };  // nobody reads on
  player.Play(R"(
scene Start
  say | One.
  choose
    * Next | On
scene Next
  say | Two.
  room dusk
  end
)");
  EXPECT_EQ(player.Seen, (Strings{"1 answers", "dusk", "1 answers"}));
}

/// Each has its turn, one also twice; a save made within one finds the way back to the others.
TEST(PlayTest, TalksAboutEachTopic) {
  constexpr const char* talk = R"(
scene Landing
  room landing
scene Talk
  topics
    en Ask.
    * Hands
      en Your hands
    * Light
      en A light
  room dusk
  end
scene Hands
  autosave
  say
    en Here they are.
  back
scene Light
  back
)";
  Player player({1, 1, 2});
  player.Play(talk);
  Strings rest{"2 topics, 1 talked about", "2 topics, 1 talked about", "dusk", "2 topics, 0 talked about"};
  auto all = rest;
  all.insert(all.begin(), {"landing", "2 topics, 0 talked about"});
  EXPECT_EQ(player.Seen, all);

  constexpr int openMenu = int(Game::KaCtrl::CtrlShowHandbook), load = 2;
  auto within = std::find_if(player.AutoSaved.begin(), player.AutoSaved.end(),
                             [](auto& save) { return save.starts_with("scene Hands"); });
  ASSERT_NE(within, player.AutoSaved.end());
  Player loader({load, 1, 2}, {openMenu}, [&](const std::string&) {
    return Game::SaveDataSelectRequest{.Selected = true, .Data = *within, .SlotNumber = 1};
  });
  loader.Play(talk);
  rest.insert(rest.begin(), {"landing", "4 answers"});
  EXPECT_EQ(loader.Seen, rest);
}

/// Where no screens are shown, the story draws its answers and its menu.
TEST(PlayTest, AControllerIsEnough) {
  using enum Game::KaCtrl;
  Player player;
  player.HasScreens = false;
  player.LastTouch = Canvas::ToCore({1404, 264});  // where the first answer is
  int pressesSince = 0;                            // the menu was closed
  bool isOpen = false;
  player.PlayGame = [&](const Game::UpdateFrame& frame) {
    if (std::exchange(isOpen, frame.IsMenuOpend) != isOpen) player.Seen.push_back(isOpen ? "opened" : "closed");
    bool wasClosed = !player.Seen.empty() && player.Seen.back() == "closed";
    if (!wasClosed && pressesSince == 0) return int(isOpen ? CtrlMenuBack : CtrlShowHandbook);
    ++pressesSince;
    return int(pressesSince < 40 ? CtrlMessNext : pressesSince == 40 ? CtrlMenuDown : CtrlMenuEnter);
  };
  player.Play(R"(
scene Start
  say
    en One.
  choose
    * First
      en First
    * Second
      en Second
scene First
  room first
scene Second
  room second
)");
  EXPECT_EQ(Strings(player.Seen.begin(), player.Seen.begin() + 3), (Strings{"opened", "closed", "second"}));
}

/// Pictures take a while to load.
TEST(PlayTest, NothingIsWrittenBeforeWhatItLiesOn) {
  Player player;
  player.HasScreens = false;
  bool wasThere = false;
  player.Touch = [&](auto&) {
    if (player.ChosenRow.empty()) return;
    wasThere = player.IsSeen("row-lit");
    player.Add(Game::TerminateRequest{});
  };
  player.Play(R"(
rows row 0 0 0 96 0 #000000 #FFFFFF
scene Start
  choose
    * Start | Once more
    * Start | And again
)");
  EXPECT_TRUE(wasThere);
}

/// Round the ends with a press of its own alone. Whoever still holds it from before meant something else.
TEST(PlayTest, AHeldDirectionGoesThroughAListToItsEnd) {
  using enum Game::KaCtrl;
  Player player;
  player.HasScreens = false;
  player.PlayGame = [&](auto&) { return player.ChosenRow.empty() ? int(CtrlMessNext) : 0; };
  player.Held = int(CtrlMenuDown);
  std::map<int, std::u16string> rows;  // by the frames since the list came
  player.Touch = [&, frames = 0](auto&) mutable {
    constexpr int letGo = 100, pressed = 110, over = 400;
    if (player.ChosenRow.empty()) return;
    rows[++frames] = player.ChosenRow;
    player.Held = frames < letGo || frames > pressed ? int(CtrlMenuDown) : -1;
    if (frames == over) player.Add(Game::TerminateRequest{});
  };
  player.Play(R"(
scene Start
  say | Which one?
  choose
    * Start | One
    * Start | Two
    * Start | Three
    * Start | Four
    * Start | Five
    * Start | Six
)");
  ASSERT_EQ(rows.size(), 400u);
  EXPECT_EQ(rows[99], u"One");
  EXPECT_EQ(rows[130], u"Two");
  EXPECT_EQ(rows[399], u"Six");
}

/// The menu has its own button, and the lower one leads back: whoever presses it once too often goes on listening.
TEST(PlayTest, OneStepBackTooManyOpensNoMenu) {
  using enum Game::KaCtrl;
  for (auto [hasScreens, button, opens] :
       {std::tuple(true, CtrlCross, false), {true, CtrlShowHandbook, true}, {false, CtrlCross, false}}) {
    Player player;
    player.HasScreens = hasScreens;
    bool hasOpened = false;
    player.PlayGame = [&, frames = 0](const Game::UpdateFrame& frame) mutable {
      constexpr int far = 200, pressing = 20;
      hasOpened |= frame.IsMenuOpend;
      if (hasOpened || ++frames > far) player.Add(Game::TerminateRequest{});
      return frames % pressing == 0 ? int(button) : 0;
    };
    player.Play("scene Start\n  say | One.\n  say | Two.");
    EXPECT_EQ(hasOpened, opens) << hasScreens << " " << int(button);
  }
}

/// Also for those who come from elsewhere: another answer, or a save.
TEST(PlayTest, AnswersStandBelowWhatTheyAreAbout) {
  using enum Game::KaCtrl;
  Player player;
  player.HasScreens = false;
  std::vector<std::u16string> questions;
  player.PlayGame = [&, frames = 0](auto&) mutable {
    constexpr int longEnough = 60;
    if (player.ChosenRow.empty()) return frames = 0, int(CtrlMessNext);
    if (++frames < longEnough) return 0;
    if (frames == longEnough) questions.push_back(player.Speech);
    if (questions.size() == 2) player.Add(Game::TerminateRequest{});
    return frames == longEnough ? int(CtrlMenuDown) : int(CtrlMenuEnter);
  };
  player.Play(R"(
scene Start
  say | Dye it?
  set found
scene Decide
  choose
    * Start | Yes
    * Attic | Ask first
scene Attic
  room attic
  say | Ask whom?
  room river
  go Decide
)");
  ASSERT_EQ(questions.size(), 2u);
  EXPECT_NE(questions[0], u"");
  EXPECT_EQ(questions[1], questions[0]);
}

/// Somebody thanks for a gift; then the words wait beside the answers as before, and no sign tells to read on.
TEST(PlayTest, AGiftLeavesTheAnswersAsTheyWere) {
  using enum Game::KaCtrl;
  using Page = Game::PbRequest::PbMode;
  constexpr int none = 0, talking = 1, closed = 255, longEnough = 60;
  for (auto* answers : {"topics | Ask.", "say | Ask.\n  choose menu"}) {
    SCOPED_TRACE(answers);
    Player player({none, none});
    bool isGiven = false, wasThanked = false, isToReadOn = false;
    std::u16string question;
    player.PlayGame = [&, frames = 0](const Game::UpdateFrame& frame) mutable {
      bool isTold = player.IsSeen("needle");
      int page = frame.PbState.Current;
      if (page == int(Page::Top)) player.Add(Game::PbRequest{.Mode = Page::Item});
      if (page == int(Page::Item)) player.Add(Game::PresentViewRequest{.SelectId = 1, .Post = isGiven = true});
      if (page != closed) return 0;
      if (frame.ScriptData.ReActionMode != talking) return wasThanked |= isGiven && isTold, int(CtrlMessNext);
      if (!wasThanked) return int(CtrlShowHandbook);
      if (++frames < longEnough) return 0;
      isToReadOn = isTold;
      question = player.Speech;
      player.Add(Game::TerminateRequest{});
      return 0;
    };
    player.Play(fmt::format(R"(
next needle 1644 930 dip
handbook
table gifts
wool | Wool
table thanks
ren | Thank you.
table people
nao | Sixteen
ren | Thirty-four
person ren
  en Ren
scene Start
  show ren
  {}
    * Start | Your hands
)",
                            answers));
    EXPECT_TRUE(wasThanked);
    EXPECT_FALSE(isToReadOn);
    EXPECT_EQ(question, u"Ask.");
  }
}

/// Of two people side by side, the player says whom a gift is for.
TEST(PlayTest, AGiftGoesToOneOfTwo) {
  using enum Game::KaCtrl;
  using Page = Game::PbRequest::PbMode;
  constexpr int second = 2, closed = 255;
  Player player({second});
  std::u16string thanks;
  player.PlayGame = [&, isGiven = false](const Game::UpdateFrame& frame) mutable {
    int page = frame.PbState.Current;
    if (page == int(Page::Top)) player.Add(Game::PbRequest{.Mode = Page::Item});
    if (page == int(Page::Item)) player.Add(Game::PresentViewRequest{.SelectId = 1, .Post = isGiven = true});
    if (page != closed) return 0;
    if (player.Speech.ends_with(u"!")) thanks = player.Speech;
    return isGiven ? -1 : int(CtrlShowHandbook);
  };
  player.Play(R"(
handbook
table gifts
wool | Wool
table thanks
toku | Toku!
ren | Ren!
table people
nao | Sixteen
toku | Fifty
ren | Thirty-four
person toku
  en Toku
person ren
  en Ren
scene Start
  show toku-ren
  say | Good evening
  choose
    * Start | Again
)");
  EXPECT_EQ(thanks, u"Ren!");
}

/// Its button is there while somebody thanks for a gift.
TEST(PlayTest, WhoeverThanksCanBeBrokenOffByTheMenu) {
  using enum Game::KaCtrl;
  using Page = Game::PbRequest::PbMode;
  constexpr int closed = 255, longEnough = 600;
  Player player;
  bool isGiven = false, hasOpened = false;
  player.PlayGame = [&, frames = 0](const Game::UpdateFrame& frame) mutable {
    int page = frame.PbState.Current;
    bool isAtTop = page == int(Page::Top), wasThanked = isGiven && player.Speech == u"Thanks!";
    hasOpened |= isAtTop && isGiven;
    if (hasOpened || ++frames > longEnough) player.Add(Game::TerminateRequest{});
    else if (isAtTop) player.Add(Game::PbRequest{.Mode = Page::Item});
    if (page == int(Page::Item)) player.Add(Game::PresentViewRequest{.SelectId = 1, .Post = isGiven = true});
    return page == closed && (!isGiven || wasThanked) ? int(CtrlShowHandbook) : 0;
  };
  player.Play(R"(
handbook
table gifts
wool | Wool
table thanks
ren | Thanks!
table people
nao | Sixteen
ren | Thirty-four
person ren
  en Ren
scene Start
  show ren
  say | Good evening.
)");
  EXPECT_TRUE(hasOpened);
}

/// Whoever talks about one thing after the other can save in between; an answer that the story waits for has no menu.
TEST(PlayTest, TheMenuOpensBesideTopicsOnly) {
  using enum Game::KaCtrl;
  for (std::string_view list : {"topics", "choose"}) {
    Player player;
    player.HasScreens = false;
    bool hasOpened = false;
    player.PlayGame = [&, frames = 0](const Game::UpdateFrame& frame) mutable {
      constexpr int far = 200;
      hasOpened |= frame.IsMenuOpend;
      if (hasOpened || ++frames > far) player.Add(Game::TerminateRequest{});
      return int(CtrlShowHandbook);
    };
    player.Play(fmt::format("scene Start\n  {}\n    en Ask.\n    * Hands | Your hands\nscene Hands\n  back", list));
    EXPECT_EQ(hasOpened, list == "topics");
  }
}

/// Nothing is loud before the core has heard how loud the player wants it.
TEST(PlayTest, MusicWaitsForThePlayersVolumes) {
  for (bool comeFirst : {false, true}) {
    Player player;
    player.TellsVolumesFirst = comeFirst;
    player.Play("scene A\n music 7\n room dusk\n music 8\n choose\n * A\n en Go");
    EXPECT_EQ(player.Heard, (Strings{"1 0.5 1 0", "music 7", "music 8"}));
  }
}

/// People who stand in a room, and what a story has set for all frames to come, are in its saves, too.
TEST(PlayTest, ALoadedPlaceIsAsItWasLeft) {
  constexpr const char* night = R"(=== Main.txt
scene Now
  on control 30 Never
  room deck/seat
  touch door
  say | Now.
  choose
    * Then | On
scene Then
  ignore
  room cabin/seat
  stand ren 0 0 10
  light #102030
  on control 28 Away
  say | Then.
  choose
    * Now | Back
scene Away
  ignore
  room away
  choose
    * Now | Back
scene Never
  room never
=== rooms/deck
model door 0 0 0 1 1 1
camera seat 0 15 0 0 15 20 45
=== rooms/cabin
model door 0 0 0 1 1 1
camera seat 0 15 0 0 15 20 45
)";
  Player saver({1});
  saver.Play(night);
  auto save = std::find_if(saver.AutoSaved.begin(), saver.AutoSaved.end(),
                           [](auto& each) { return each.starts_with("scene Then"); });
  ASSERT_NE(save, saver.AutoSaved.end());
  EXPECT_NE(save->find("light #102030"), std::string::npos);
  EXPECT_EQ(save->find("touch"), std::string::npos);  // that was in another room

  constexpr int openMenu = int(Game::KaCtrl::CtrlShowHandbook), load = 2;
  Player loader({load}, {openMenu},
                [&](const std::string&) { return Game::SaveDataSelectRequest{.Selected = true, .Data = *save}; });
  loader.PlayGame = [&, hasTried = false](auto&) mutable {
    bool isThere = !loader.Seen.empty() && loader.Seen.back() == "ren";
    return isThere && !std::exchange(hasTried, true) ? 30 : -1;
  };
  loader.Play(night);
  EXPECT_EQ(loader.Seen, (Strings{"deck", "4 answers", "cabin", "ren", "away", "1 answers"}));
}

/// Whoever stood there before a save was loaded isn't there any more, and can be given nothing.
TEST(PlayTest, ALoadedPlaceHasNobodyElseInIt) {
  using enum Game::KaCtrl;
  using Page = Game::PbRequest::PbMode;
  constexpr int closed = 255;
  constexpr const char* evening = R"(
handbook
table gifts
wool | Wool
table thanks
toku | Thank you.
table people
nao | Sixteen
toku | Fifty
scene Start
  room jetty
  show nao
  say | Nobody.
  choose
    * There | On
scene There
  room hut
  show toku
  say | Somebody.
  choose
    * Start | Back
)";
  Player saver;
  saver.Play(evening);
  ASSERT_FALSE(saver.AutoSaved.empty());

  std::vector<bool> canGive;
  bool isLoaded = false;
  Player loader({1}, {}, [&](const std::string&) {
    isLoaded = true;
    return Game::SaveDataSelectRequest{.Selected = true, .Data = saver.AutoSaved.front()};
  });
  loader.PlayGame = [&](const Game::UpdateFrame& frame) {
    int page = frame.PbState.Current;
    if (page == closed) return isLoaded || loader.IsSeen("toku") ? int(CtrlShowHandbook) : -1;
    bool wantsToLoad = !isLoaded && !canGive.empty();
    if (page == int(Page::Top)) loader.Add(Game::PbRequest{.Mode = wantsToLoad ? Page::System : Page::Item});
    if (page == int(Page::System)) loader.Add(Game::SystemRequest{.LoadButtonClicked = true});
    if (page != int(Page::Item)) return 0;
    if (canGive.size() < 1 + size_t(isLoaded)) canGive.push_back(frame.PbState.IsSelectMode);
    if (isLoaded) loader.Add(Game::TerminateRequest{});
    return int(CtrlMenuBack);
  };
  loader.Play(evening);
  EXPECT_EQ(canGive, (std::vector{true, false}));
}

TEST(PlayTest, ReportsWhatIsWrongWithAStory) {
  constexpr std::pair<const char*, const char*> cases[] = {
      {"send Game.FadeInfo Color=blue", "3: 'blue' is not a number"},
      {"sprite 1 Colour=1", "3: the record has no field 'Colour'"},
      {"fade out 1 red", "3: 'red' is no colour like #F6EEDD"},
      {"sprite 1 Pos=1,2", "3: '1,2' isn't 16 numbers"},
      {"box 300", "3: there is no text box 300"},
      {"draw Split", "3: a field is set like Name=value"},
      {"on control 500 A", "3: there is no control 500"},
      {"pick\n* right | Who?", "3: there is nobody to pick"},
      {"spell\n* right | ][", "4: what is to be hit stands in [ ]"},
      {"debate\n* right a\n* say ren | Yes\ntable clues\na | A", "3: what is to be hit stands in [ ]"},
      {"pick draw\n* right 20,20,60,60 | Here", "3: this title has no such game"},
      {"look\n* right 1954 door | Open", "3: this title has no such game"},
      {"beat seam\n* right oxo | No", "4: 'oxo' is no row of beats such as o."},
      {"beat seam\n* right | No", "4: '' is no row of beats such as o."},
      {"present\n* right tread\ntable clues\nthread | Thread", "4: there is no 'tread' in the table of clues"},
      {"open season\ntable season-goods\nflag cloth | Flag", "5: 'cloth' is neither a place nor a thing"},
      {"go A", "1: the story goes in a circle here, and shows nothing"},
  };
  for (auto& [line, reason] : cases) {
    Player player;
    player.Play(std::string("=== Main.txt\nscene A\nroom river\n") + line);
    EXPECT_EQ(player.Seen.back(), std::string("Main.txt:") + reason);
  }
}

/// Also in scenes that few players come to.
TEST(PlayTest, WrongValuesAreToldBeforeAStoryBegins) {
  auto read = [](std::string line) { Script("scene A\nend\nscene B\n" + line); };
  for (auto line : {"wait soon", "fade aut", "fade in 1 red", "chapter one 1", "room x 1,5", "music sea", "set a b",
                    "if a < b A", "choose\n* A if a < b | On", "send Game.FadeInof", "frame Nothing=1", "box 300",
                    "text 1 2 3 4 5 red", "light 1", "look\n* A 1,2,3 | Door", "pick draw\n* right 1,2,3"})
    EXPECT_THROW(read(line), StoryError) << line;
  for (auto line : {"wait tap", "music off", "fade in", "light #6878B4"}) EXPECT_NO_THROW(read(line)) << line;
}

TEST(PlayTest, BackTakesTheWayBackThatAListOffers) {
  for (bool isKa1 : {true, false}) {
    constexpr int none = 0;
    Player player({none});
    player.IsKa1 = isKa1;
    player.PlayGame = [=](const Game::UpdateFrame& frame) {
      bool isAsked = frame.ScriptCtr.SelectMode == (isKa1 ? 4 : 5);
      return isAsked ? int(Game::KaCtrl::CtrlMenuBack) : -1;
    };
    player.Play(R"(=== Main.txt
scene Start
  choose
    * Onwards | On
    * Return | Back
scene Onwards
  room onwards
scene Return
  room home
  choose
    * Start | Again
)");
    EXPECT_EQ(player.Seen, (Strings{"2 answers", "home", "1 answers"})) << isKa1;
  }
}

/// The straps hang still for whoever doesn't want the car to sway.
TEST(PlayTest, TheCarSwaysAsThePlayerLikes) {
  for (bool sways : {true, false}) {
    Player player;
    player.IsKa1 = false;
    player.Options.FpsCameraAnime = sways;
    std::set<float> leans;
    player.Touch = [&, frame = 0](const Game::UpdateFrame&) mutable {
      for (auto& strap : player.TakeSprites("strap")) leans.insert(strap.Pos[1].X - strap.Pos[0].X);
      if (++frame == 200) player.Add(Game::TerminateRequest{});
    };
    player.Play("living cabin strap 204 142 swing\nscene Start\n  room cabin\n  wait 9\n");
    EXPECT_EQ(leans.size() > 9, sways);
    EXPECT_FALSE(leans.empty());
  }
}

}  // namespace Kas::Standin
