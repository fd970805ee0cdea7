#include <fmt/format.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <set>

#include "protocol/game/Link.h"
#include "protocol/game/Pocketbook.h"
#include "protocol/game/PocketbookLists.h"
#include "standin/Canvas.h"
#include "standin/Profile.h"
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

/// On a slow disk, the window's picture takes a while. A player who keeps pressing meanwhile misses no text.
TEST(PlayTest, TextWaitsForTheWindowsPicture) {
  Player player({1});
  player.PictureDelay = 60;
  std::set<std::u16string> shownTexts;
  player.OnFrame = [&](auto&) { shownTexts.insert(player.Speech); };
  player.Play("window plate 180 828 unroll\nscene Start\n  say | One.\n  say | Two.\n  choose\n    * Start | Again\n");
  EXPECT_TRUE(shownTexts.contains(u"One.") && shownTexts.contains(u"Two."));
}

/// This also holds after a return to the title: otherwise, "Continue" would lead to the story that was left.
TEST(PlayTest, ANewStoryIsSavedFromItsFirstWords) {
  constexpr int openMenu = int(Game::KaCtrl::CtrlShowHandbook), backToTitle = 3;
  Player player({backToTitle}, {openMenu});
  player.ChooseControl = [](const Game::UpdateFrame& frame) {  // yes, a new story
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
  EXPECT_EQ(player.AutoSaved.size(), 4u)
      << "saved at the words, as the menu opens, at the words again, and before the answer";
}

TEST(PlayTest, SavesFromTheMenuAndContinuesFromASave) {
  constexpr int openMenu = int(Game::KaCtrl::CtrlShowHandbook), save = 1, load = 2;
  std::string url, data;
  auto selectSave = [&](std::string pageUrl) {
    url = pageUrl;
    return Game::SaveDataSelectRequest{.Selected = true, .Data = data, .SlotNumber = 3};
  };
  Player saver({save, 1}, {openMenu}, selectSave);
  saver.Play(story);
  EXPECT_EQ(url, "SaveDataSelectPage?mode=save");
  EXPECT_NE(saver.Saved, "");

  data = saver.AutoSaved.back();  // made after the first answer
  Player loader({load}, {openMenu}, selectSave);
  loader.Play(story);
  EXPECT_EQ(url, "SaveDataSelectPage");
  EXPECT_EQ(loader.Seen, (Strings{"river", "4 answers", "1 answers"}));
}

/// The finger came down before the last characters were there, and was only meant to show them.
TEST(PlayTest, AFingerThatLiftsRightAfterTheLastLettersDoesntTakeThemAway) {
  for (bool isFinger : {true, false}) {
    SCOPED_TRACE(isFinger);
    Player player;
    if (!isFinger) player.SecondControl = int(Game::KaCtrl::CtrlCircle);
    int shownFrames = 0;
    player.ChooseControl = [&](auto&) {
      bool isWritten = player.Speech.ends_with(u"too.");
      shownFrames += 2 * isWritten;  // ChooseControl is only called in every other frame
      return int(isWritten ? Game::KaCtrl::CtrlMessNext : Game::KaCtrl::CtrlSquare);
    };
    player.Play("scene Start\n  room river\n  say | She is on it, too.\n  choose\n    * Start | Again");
    EXPECT_EQ(shownFrames > 10, isFinger) << shownFrames;
  }
}

/// "Continue" must not lead back to the title, so nothing is saved there.
TEST(PlayTest, ContinueNeverLeadsToTheTitle) {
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

/// Where the menu stays next to a choice, title 1's screens cut longer words.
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

/// After the last words, "Continue" must not show them once more, or lead back to the title.
TEST(PlayTest, ContinueNeverLeadsToTheLastWords) {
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

/// After an ending, a new story can be the evening, or something outside of it. Only players who choose the evening
/// lose their place, and only they are warned.
TEST(PlayTest, TheWarningComesOnlyWhereAPlaceWouldBeLost) {
  constexpr const char* story = R"(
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
  first.KeepsProfile = true;
  first.Play(story);
  EXPECT_EQ(first.Seen, (Strings{"river", "landing", "2 answers", "landing", "1 answers"}));
  Player second({2, 1});
  second.Play(story);
  EXPECT_EQ(second.Seen, (Strings{"river", "2 answers", "2 answers", "1 answers"}));
  EXPECT_TRUE(second.AutoSaved.empty()) << "the question itself doesn't replace the autosave";
}

/// A player who changes their mind finds the title as they left it. After a story, it begins at its first row again.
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
  first.KeepsProfile = true;
  first.Play(story);

  Player second;
  second.HasScreens = false;
  using Rows = std::vector<std::u16string>;
  Rows rows, rowsToChoose{u"Newstory", u"Back", u"Newstory", u"Anew", u"Home"};
  second.ChooseControl = [&, frames = 0](auto&) mutable {
    constexpr int interval = 30;
    if (++frames % interval != 0) return 0;
    if (second.ChosenRow.empty()) return int(CtrlMessNext);
    rows.push_back(second.ChosenRow);
    if (rowsToChoose.empty()) return second.Add(Game::TerminateRequest{}), 0;
    if (second.ChosenRow != rowsToChoose.front()) return int(CtrlMenuDown);
    rowsToChoose.erase(rowsToChoose.begin());
    return int(CtrlMenuEnter);
  };
  second.Play(story);
  EXPECT_EQ(rows, (Rows{u"Continue", u"Newstory", u"Anew", u"Morning", u"Back", u"Newstory", u"Anew", u"Again",
                        u"Oncemore", u"Home", u"Newstory"}));
}

/// The place in the evening is kept while the player plays something else.
TEST(PlayTest, ContinueLeadsToWhereThePlayerWasLast) {
  constexpr int continueStory = 1, newStory = 2;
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
      player.KeepsProfile = !isLast;
      player.Play(twoPlaces);
      return player.Seen;
    };
    play(newStory, {});
    EXPECT_EQ(play(continueStory, {1}), (Strings{"river", "reading", "1 answers", "season", "1 answers"}));
    EXPECT_EQ(play(continueStory, {}, true), (Strings{"river", "season", "1 answers"}));
  }
}

/// The camp is kept until a new camp begins.
TEST(PlayTest, ASaveOutsideOfTheEveningKeepsTheCamp) {
  constexpr int openMenu = int(Game::KaCtrl::CtrlShowHandbook), save = 1;
  auto file = GetStoryFile(getpid(), ".kept");
  {
    Profile profile(file);
    profile.SetSave("season", "day 7");
    profile.Write();
  }
  Player player({save}, {openMenu}, [](auto) { return Game::SaveDataSelectRequest{.Selected = true}; });
  player.KeepsProfile = true;
  player.Play("scene Start\n  chapter 8 25\n  room river\n  say | Here.\n  choose\n    * Start | Again");
  EXPECT_NE(player.Saved, "");
  EXPECT_EQ(Profile(file).GetSave("season"), "day 7");
  std::filesystem::remove(file);
}

/// In title 2, "Continue" is lit whenever it leads somewhere, even if only to the camp, which leaves no save.
TEST(PlayTest, ContinueIsLitForAnUnfinishedCamp) {
  constexpr int continueStory = 2;
  for (bool isOver : {true, false}) {
    auto story = fmt::format(
        "scene Start\n  title river\n  chapter 8 44\n  set \"game day\" 2\n  {}\n  room season\n  choose\n    * Start "
        "| "
        "Leave\n",
        isOver ? "set \"game over\" 1" : "autosave");
    Player first;
    first.IsKa1 = false;
    first.KeepsProfile = true;
    first.Play(story);
    bool canContinue = false;
    Player second;
    second.IsKa1 = false;
    second.Ka2TitleRow = isOver ? 1 : continueStory;
    second.OnFrame = [&](auto& frame) {
      for (auto& data : frame.Ka2Savedata.ScrData) canContinue |= data.Status >> Game::SCDATA_STATUS_CONTINUE & 1;
    };
    second.Play(story);
    EXPECT_EQ(canContinue, !isOver);
    EXPECT_EQ(second.Seen, (Strings{"river", "season", "1 answers"}));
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
  reader.KeepsProfile = true;
  reader.Play(chapters);
  EXPECT_EQ(reader.Seen, (Strings{"river", "chapter-1", "1 answers"}));
  Player rereader;
  rereader.HoldsSkip = true;
  rereader.Play(chapters);
  EXPECT_EQ(rereader.Seen, (Strings{"river", "chapter-1", "it never ends"}));
}

/// In title 1, a button shows that auto mode is on, in title 2 a sign.
TEST(PlayTest, Title2ShowsASignForAutoMode) {
  using enum Game::KaCtrl;
  for (bool isKa1 : {true, false}) {
    Player player;
    player.IsKa1 = isKa1;
    player.ChooseControl = [hasBegun = false](const Game::UpdateFrame& frame) mutable {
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

/// The button for auto mode stays next to a question.
TEST(PlayTest, AutoModeCanBeSwitchedOnAtAQuestion) {
  using enum Game::KaCtrl;
  Player player({1});
  bool wasAsked = false;
  player.OnFrame = [&](auto& frame) {
    bool isAsked = frame.ScriptCtr.SelectMode == 3;  // what is held counts from the next frame on
    wasAsked |= isAsked;
    player.HeldControl = isAsked ? int(CtrlMessAuto) : -1;
  };
  player.ChooseControl = [&](auto&) {
    return wasAsked ? int(CtrlSquare) : -1;
  };  // CtrlSquare doesn't continue the text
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

/// The player talks about each topic, about one even twice. A save made during a topic leads back to the others.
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
  Strings remaining{"2 topics, 1 talked about", "2 topics, 1 talked about", "dusk", "2 topics, 0 talked about"};
  auto expected = remaining;
  expected.insert(expected.begin(), {"landing", "2 topics, 0 talked about"});
  EXPECT_EQ(player.Seen, expected);

  constexpr int openMenu = int(Game::KaCtrl::CtrlShowHandbook), load = 2;
  auto topicSave = std::find_if(player.AutoSaved.begin(), player.AutoSaved.end(),
                                [](auto& save) { return save.starts_with("scene Hands"); });
  ASSERT_NE(topicSave, player.AutoSaved.end());
  Player loader({load, 1, 2}, {openMenu}, [&](const std::string&) {
    return Game::SaveDataSelectRequest{.Selected = true, .Data = *topicSave, .SlotNumber = 1};
  });
  loader.Play(talk);
  remaining.insert(remaining.begin(), {"landing", "4 answers"});
  EXPECT_EQ(loader.Seen, remaining);
}

/// Where the front end shows no screens, the core draws the answers and the menu.
TEST(PlayTest, AControllerOpensTheMenuAndChoosesAnswers) {
  using enum Game::KaCtrl;
  Player player;
  player.HasScreens = false;
  player.LastTouch = Canvas::ToCore({1404, 264});  // where the first answer is
  int pressesSinceMenu = 0;                        // presses since the menu was closed
  bool isOpen = false;
  player.ChooseControl = [&](const Game::UpdateFrame& frame) {
    if (std::exchange(isOpen, frame.IsMenuOpend) != isOpen) player.Seen.push_back(isOpen ? "opened" : "closed");
    bool wasClosed = !player.Seen.empty() && player.Seen.back() == "closed";
    if (!wasClosed && pressesSinceMenu == 0) return int(isOpen ? CtrlMenuBack : CtrlShowHandbook);
    ++pressesSinceMenu;
    return int(pressesSinceMenu < 40 ? CtrlMessNext : pressesSinceMenu == 40 ? CtrlMenuDown : CtrlMenuEnter);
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
TEST(PlayTest, TextWaitsForThePictureBelowIt) {
  Player player;
  player.HasScreens = false;
  bool wasPictureShown = false;
  player.OnFrame = [&](auto&) {
    if (player.ChosenRow.empty()) return;
    wasPictureShown = player.IsSeen("row-lit");
    player.Add(Game::TerminateRequest{});
  };
  player.Play(R"(
rows row 0 0 0 96 0 #000000 #FFFFFF
scene Start
  choose
    * Start | Once more
    * Start | And again
)");
  EXPECT_TRUE(wasPictureShown);
}

/// A held direction stops at the end of the list; only a new press continues at the other end. A direction that was
/// held before the list came doesn't count.
TEST(PlayTest, AHeldDirectionGoesThroughAListToItsEnd) {
  using enum Game::KaCtrl;
  Player player;
  player.HasScreens = false;
  player.ChooseControl = [&](auto&) { return player.ChosenRow.empty() ? int(CtrlMessNext) : 0; };
  player.HeldControl = int(CtrlMenuDown);
  std::map<int, std::u16string> rows;  // by the frames since the list came
  player.OnFrame = [&, frames = 0](auto&) mutable {
    constexpr int released = 100, pressedAgain = 110, lastFrame = 400;
    if (player.ChosenRow.empty()) return;
    rows[++frames] = player.ChosenRow;
    player.HeldControl = frames < released || frames > pressedAgain ? int(CtrlMenuDown) : -1;
    if (frames == lastFrame) player.Add(Game::TerminateRequest{});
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

/// The menu has its own button, and the lower one leads back. Pressed once too often, the lower button does nothing.
TEST(PlayTest, TheBackButtonNeverOpensTheMenu) {
  using enum Game::KaCtrl;
  for (auto [hasScreens, button, opensMenu] :
       {std::tuple(true, CtrlCross, false), {true, CtrlShowHandbook, true}, {false, CtrlCross, false}}) {
    Player player;
    player.HasScreens = hasScreens;
    bool hasOpened = false;
    player.ChooseControl = [&, frames = 0](const Game::UpdateFrame& frame) mutable {
      constexpr int timeout = 200, pressInterval = 20;
      hasOpened |= frame.IsMenuOpend;
      if (hasOpened || ++frames > timeout) player.Add(Game::TerminateRequest{});
      return frames % pressInterval == 0 ? int(button) : 0;
    };
    player.Play("scene Start\n  say | One.\n  say | Two.");
    EXPECT_EQ(hasOpened, opensMenu) << hasScreens << " " << int(button);
  }
}

/// The question also stays after another answer, and after a save is loaded.
TEST(PlayTest, TheQuestionStaysWithItsAnswers) {
  using enum Game::KaCtrl;
  Player player;
  player.HasScreens = false;
  std::vector<std::u16string> questions;
  player.ChooseControl = [&, frames = 0](auto&) mutable {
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

/// After the thanks for a gift, the text is next to the answers as before, and no sign asks to continue.
TEST(PlayTest, AGiftLeavesTheAnswersAsTheyWere) {
  using enum Game::KaCtrl;
  using Page = Game::PbRequest::PbMode;
  constexpr int none = 0, talking = 1, closed = 255, longEnough = 60;
  for (auto* answers : {"topics | Ask.", "say | Ask.\n  choose menu"}) {
    SCOPED_TRACE(answers);
    Player player({none, none});
    bool isGiven = false, wasThanked = false, asksToContinue = false;
    std::u16string question;
    player.ChooseControl = [&, frames = 0](const Game::UpdateFrame& frame) mutable {
      bool isNeedleShown = player.IsSeen("needle");
      int page = frame.PbState.Current;
      if (page == int(Page::Top)) player.Add(Game::PbRequest{.Mode = Page::Item});
      if (page == int(Page::Item)) player.Add(Game::PresentViewRequest{.SelectId = 1, .Post = isGiven = true});
      if (page != closed) return 0;
      if (frame.ScriptData.ReActionMode != talking) return wasThanked |= isGiven && isNeedleShown, int(CtrlMessNext);
      if (!wasThanked) return int(CtrlShowHandbook);
      if (++frames < longEnough) return 0;
      asksToContinue = isNeedleShown;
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
    EXPECT_FALSE(asksToContinue);
    EXPECT_EQ(question, u"Ask.");
  }
}

/// Of two people side by side, the player says whom a gift is for.
TEST(PlayTest, AGiftGoesToTheChosenOneOfTwo) {
  using enum Game::KaCtrl;
  using Page = Game::PbRequest::PbMode;
  constexpr int second = 2, closed = 255;
  Player player({second});
  std::u16string thanks;
  player.ChooseControl = [&, isGiven = false](const Game::UpdateFrame& frame) mutable {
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

/// The menu's button is there while somebody thanks for a gift.
TEST(PlayTest, TheMenuOpensWhileSomebodySaysThanks) {
  using enum Game::KaCtrl;
  using Page = Game::PbRequest::PbMode;
  constexpr int closed = 255, timeout = 600;
  Player player;
  bool isGiven = false, hasOpened = false;
  player.ChooseControl = [&, frames = 0](const Game::UpdateFrame& frame) mutable {
    int page = frame.PbState.Current;
    bool isAtTop = page == int(Page::Top), wasThanked = isGiven && player.Speech == u"Thanks!";
    hasOpened |= isAtTop && isGiven;
    if (hasOpened || ++frames > timeout) player.Add(Game::TerminateRequest{});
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

/// Next to a list of topics, the player can open the menu to save. An answer that the story waits for has no menu.
TEST(PlayTest, TheMenuOpensBesideTopicsOnly) {
  using enum Game::KaCtrl;
  for (std::string_view list : {"topics", "choose"}) {
    Player player;
    player.HasScreens = false;
    bool hasOpened = false;
    player.ChooseControl = [&, frames = 0](const Game::UpdateFrame& frame) mutable {
      constexpr int timeout = 200;
      hasOpened |= frame.IsMenuOpend;
      if (hasOpened || ++frames > timeout) player.Add(Game::TerminateRequest{});
      return int(CtrlShowHandbook);
    };
    player.Play(fmt::format("scene Start\n  {}\n    en Ask.\n    * Hands | Your hands\nscene Hands\n  back", list));
    EXPECT_EQ(hasOpened, list == "topics");
  }
}

/// No music plays before the core knows how loud the player wants it.
TEST(PlayTest, MusicWaitsForThePlayersVolumes) {
  for (bool sendsFirst : {false, true}) {
    Player player;
    player.SendsVolumesFirst = sendsFirst;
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
                           [](auto& text) { return text.starts_with("scene Then"); });
  ASSERT_NE(save, saver.AutoSaved.end());
  EXPECT_NE(save->find("light #102030"), std::string::npos);
  EXPECT_EQ(save->find("touch"), std::string::npos);  // that was in another room

  constexpr int openMenu = int(Game::KaCtrl::CtrlShowHandbook), load = 2;
  Player loader({load}, {openMenu},
                [&](const std::string&) { return Game::SaveDataSelectRequest{.Selected = true, .Data = *save}; });
  loader.ChooseControl = [&, hasTried = false](auto&) mutable {
    bool isRenShown = !loader.Seen.empty() && loader.Seen.back() == "ren";
    return isRenShown && !std::exchange(hasTried, true) ? 30 : -1;
  };
  loader.Play(night);
  EXPECT_EQ(loader.Seen, (Strings{"deck", "4 answers", "cabin", "ren", "away", "1 answers"}));
}

/// People from before the save was loaded aren't there any more, and can't be given anything.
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
  loader.ChooseControl = [&](const Game::UpdateFrame& frame) {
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
      {"fade out 1 red", "3: 'red' is not a colour like #F6EEDD"},
      {"sprite 1 Pos=1,2", "3: '1,2' isn't 16 numbers"},
      {"box 300", "3: there is no text box 300"},
      {"draw Split", "3: a field is set like Name=value"},
      {"on control 500 A", "3: there is no control 500"},
      {"pick\n* right | Who?", "3: there is nobody to pick"},
      {"spell\n* right | ][", "4: the letters to hit must be in [ ]"},
      {"debate\n* right a\n* say ren | Yes\ntable clues\na | A", "3: no statement has its weak word in [ ]"},
      {"pick draw\n* right 20,20,60,60 | Here", "3: this title has no such game"},
      {"look\n* right 1954 door | Open", "3: this title has no such game"},
      {"beat seam\n* right oxo | No", "4: 'oxo' is not a row of beats like o."},
      {"beat seam\n* right | No", "4: '' is not a row of beats like o."},
      {"present\n* right tread\ntable clues\nthread | Thread", "4: there is no 'tread' in the table of clues"},
      {"open season\ntable season-goods\nflag cloth | Flag", "5: 'cloth' is neither a place nor a thing"},
      {"go A", "1: the story loops here without showing anything"},
  };
  for (auto& [line, reason] : cases) {
    Player player;
    player.Play(std::string("=== Main.txt\nscene A\nroom river\n") + line);
    EXPECT_EQ(player.Seen.back(), std::string("Main.txt:") + reason);
  }
}

/// Invalid values are reported at once, also in scenes that few players come to.
TEST(PlayTest, InvalidValuesAreReportedBeforeAStoryBegins) {
  auto parse = [](std::string line) { Script("scene A\nend\nscene B\n" + line); };
  for (auto line : {"wait soon", "fade aut", "fade in 1 red", "chapter one 1", "room x 1,5", "music sea", "set a b",
                    "if a < b A", "choose\n* A if a < b | On", "send Game.FadeInof", "frame Nothing=1", "box 300",
                    "text 1 2 3 4 5 red", "light 1", "look\n* A 1,2,3 | Door", "pick draw\n* right 1,2,3"})
    EXPECT_THROW(parse(line), StoryError) << line;
  for (auto line : {"wait tap", "music off", "fade in", "light #6878B4"}) EXPECT_NO_THROW(parse(line)) << line;
}

TEST(PlayTest, TheBackButtonChoosesAListsWayBack) {
  for (bool isKa1 : {true, false}) {
    constexpr int none = 0;
    Player player({none});
    player.IsKa1 = isKa1;
    player.ChooseControl = [=](const Game::UpdateFrame& frame) {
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

/// The straps hang still if the player has switched off the car's swaying.
TEST(PlayTest, TheCarSwaysAsThePlayerLikes) {
  for (bool sways : {true, false}) {
    Player player;
    player.IsKa1 = false;
    player.Options.FpsCameraAnime = sways;
    std::set<float> offsets;
    player.OnFrame = [&, frame = 0](const Game::UpdateFrame&) mutable {
      for (auto& strap : player.TakeSprites("strap")) offsets.insert(strap.Pos[1].X - strap.Pos[0].X);
      if (++frame == 200) player.Add(Game::TerminateRequest{});
    };
    player.Play("living cabin strap 204 142 swing\nscene Start\n  room cabin\n  wait 9\n");
    EXPECT_EQ(offsets.size() > 9, sways);
    EXPECT_FALSE(offsets.empty());
  }
}

}  // namespace Kas::Standin
