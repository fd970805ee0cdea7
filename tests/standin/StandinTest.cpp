#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>
#include <set>
#include <sstream>

#include "core/SharedRecords.h"
#include "engine/Text.h"
#include "protocol/game/UpdateFrame.h"
#include "standin/Fields.h"
#include "standin/Progress.h"
#include "standin/Script.h"
#include "standin/Stage.h"
#include "standin/Text.h"
#include "standin/Words.h"

namespace Kas::Standin {

static std::string GetError(const std::string& story) {
  try {
    Script script("=== Main.txt\n" + story);
    return "accepted";
  } catch (const StoryError& error) {
    return error.what();
  }
}

TEST(StandinTest, NamesTheLineOfAMistake) {
  struct Case {
    const char *Story, *Error;
  };
  const Case cases[] = {
      {"scene A\nsing", "Main.txt:2: there is no command 'sing'"},
      {"go B", "Main.txt:1: there is no scene 'B'"},
      {"scene A\n\nscene A", "Main.txt:3: there are two of this name"},
      {"wait", "Main.txt:1: 'wait' has too few arguments"},
      {"say Good evening", "Main.txt:1: its words are missing: they come after a |, or after 'en' in the next line"},
      {"say\n  wait 1", "Main.txt:1: its words are missing: they come after a |, or after 'en' in the next line"},
      {"wait 1\n  en Why?", "Main.txt:1: 'wait' takes no words"},
      {"en Hello", "Main.txt:1: these words need a command above them"},
      {"* A\n en Yes", "Main.txt:1: an option needs a choice above it"},
      {"choose\n* A\n en Yes", "Main.txt:2: there is no scene 'A'"},
      {"choose", "Main.txt:1: there is nothing to choose"},
      {"scene A\n|", "Main.txt:2: there is nothing between its bars"},
      {"# nothing", "the archive holds no story"},
      {"room hut/door\nroom hut\nroom river\nroom hut/door/lamp-*\n=== rooms/hut\ncamera door 0 0 0 1 1 1 45\nmodel "
       "lamp-1 0 0 0 1 1 1",
       "accepted"},
      {"room hut/window\n=== rooms/hut\ncamera door 0 0 0 1 1 1 45",
       "Main.txt:1: there is no camera 'window' in 'hut'"},
      {"room hut/door/stove\n=== rooms/hut\ncamera door 0 0 0 1 1 1 45", "Main.txt:1: there is no 'stove' in 'hut'"},
      {"scene A\n say\n  ja はい\nchoose\n * A if b\n  zh 是", "accepted"},
  };
  for (auto& [story, error] : cases) EXPECT_EQ(GetError(story), error) << story;
}

static std::set<std::string> ReadMenuWords(const char* title) {
  std::set<std::string> found;
  std::ifstream story(fmt::format("assets/stories/{}/Look.txt", title));
  for (std::string line, command, name; std::getline(story, line);)
    if (std::istringstream words(line); words >> command >> name && command == "word") found.insert(name);
  return found;
}

/// A word of the menus that only one title has would be shown in English by the other.
TEST(StandinTest, BothTitlesTranslateTheirMenus) {
  const std::set<std::string> onlyInOneTitle{
      "season-enough", "hand-full", "tell",  // title 1's
      "bought",        "buy-gift",  "fact-0",     "fact-1",      "feed",    "learn",     "leave-game", "machine",
      "matchbox",      "meal",      "no-use",     "novel",       "paper",   "paper-won", "paper-lost", "pet-again",
      "play-again",    "pomeli",    "pomeli-won", "pomeli-lost", "the-end", "tidy"};
  auto first = ReadMenuWords("ka1"), second = ReadMenuWords("ka2");
  EXPECT_GT(first.size(), 50u);
  std::vector<std::string> missing;
  std::set_symmetric_difference(first.begin(), first.end(), second.begin(), second.end(), std::back_inserter(missing));
  std::erase_if(missing, [&](auto& word) { return onlyInOneTitle.contains(word); });
  EXPECT_EQ(missing, std::vector<std::string>());
}

/// A new word of the menus can't be forgotten: our own stories have them all.
TEST(StandinTest, SpeaksEnglishWhereAStoryHasNoWords) {
  for (auto& file : std::filesystem::recursive_directory_iterator("assets/stories")) {
    if (!file.is_regular_file()) continue;
    std::ifstream story(file.path());
    for (std::string line, command, name; std::getline(story, line);) {
      std::istringstream words(line);
      if (!(words >> command >> name) || command != "word") continue;
      EXPECT_NE(FindEnglish(name), name) << file.path();
    }
  }
}

TEST(StandinTest, GivesEachLanguageItsWords) {
  Script script("say\n en One\\ntwo\n zh 一");
  EXPECT_EQ(script.Lines[0].Text, (LocalizedText{"One\ntwo", "一", "One\ntwo"}));
}

TEST(StandinTest, ReadsWordsBetweenBars) {
  Script script(
      "table people\nnao-1 | Dawn | That’s me. | わたし。 | 我。\npick | Whose hand\nroom river\n"
      "pick\n* right ren if met | Ren | 蓮 |");
  ASSERT_EQ(script.Lines.size(), 3u);
  auto& rows = script.FindNamed("table", "people")->Options;
  EXPECT_EQ(rows[0].Arguments, (std::vector<std::string>{"nao-1", "Dawn"}));
  EXPECT_EQ(rows[0].Text, (LocalizedText{"わたし。", "我。", "That’s me."}));
  EXPECT_EQ(rows[1].Text, (LocalizedText{"Whose hand", "Whose hand", "Whose hand"}));
  EXPECT_EQ(script.Lines[2].Options[0].Text, (LocalizedText{"蓮", "Ren", "Ren"}));
}

/// An explanation that is too high for the window continues on the next page.
TEST(StandinTest, LongTextsHaveSeveralPages) {
  using Pages = std::vector<std::string>;
  EXPECT_EQ(SpeechWindow::GetPages("1"), (Pages{"1"}));
  EXPECT_EQ(SpeechWindow::GetPages("1\n2\n3"), (Pages{"1\n2\n3"}));
  EXPECT_EQ(SpeechWindow::GetPages("1\n2\n3\n4"), (Pages{"1\n2", "3\n4"}));
}

TEST(StandinTest, SavesAlsoWorkBeforeTheFirstScene) {
  Script script("=== Main.txt\nperson nao | Nao\nsay nao | One.\nscene B\nwait 1\nsay | Two.");
  for (size_t line : {1u, 4u}) {
    Progress progress;
    progress.CurrentLine = line;
    progress.Calls = {1, 3};
    auto restored = Progress::Read(script, progress.Write(script));
    ASSERT_TRUE(restored);
    EXPECT_EQ(restored->CurrentLine, line);
    EXPECT_EQ(restored->Calls, progress.Calls);
  }
  for (auto* invalid : {"", "nonsense", "scene C\nline 1\n"}) EXPECT_FALSE(Progress::Read(script, invalid)) << invalid;
}

TEST(StandinTest, SavesOutlastChangesToTheStory) {
  Script script("scene A\nsay | One.\nwait 1\nscene B\nsay | Two.");
  constexpr size_t lastOfA = 2;
  const struct {
    const char* Save;
    std::optional<size_t> Line;
    std::vector<size_t> SpokenLines = {};
  } cases[] = {{"scene B\nline 1\nsaid 1 A\nsaid 1 Gone\nlasting 1 Gone\nsaid 1 B\n", 4, {1, 4}},
               {"scene A\nline 9\n", lastOfA},  // and not in B, although the file continues
               {"scene Gone\nline 1\n", {}},
               {"scene A\nline 1\ncall 1 Gone\n", {}}};
  for (auto& [save, line, spokenLines] : cases) {
    auto restored = Progress::Read(script, save);
    EXPECT_EQ(restored ? std::optional(restored->CurrentLine) : std::nullopt, line) << save;
    EXPECT_EQ(restored ? restored->SpokenLines : std::vector<size_t>(), spokenLines) << save;
  }
}

/// The text was written in another encoding: only the wrong character is lost, not those after it.
TEST(StandinTest, AnInvalidByteBecomesOneReplacementCharacter) {
  EXPECT_EQ(ToUtf16("ol\xE9 \xF0\x9F\x90\x90!"), u"ol\uFFFD 🐐!");
}

TEST(StandinTest, BreaksLinesWhereReadersExpectIt) {
  struct Case {
    const char16_t* Text;
    float Width;  // in Japanese characters
    std::vector<std::u16string> Lines;
  };
  const Case cases[] = {
      {u"one two three", 4, {u"one two ", u"three"}},
      {u"あいうえお", 3, {u"あいう", u"えお"}},
      {u"あいう。え", 3, {u"あい", u"う。え"}},
      {u"あ（いう", 2, {u"あ", u"（い", u"う"}},
      {u"One two. Three four five", 8, {u"One two. ", u"Three four five"}},
      {u"あいう。えおかき", 6, {u"あいう。", u"えおかき"}},
      {u"あい！　うえお", 4, {u"あい！　", u"うえお"}},      // no space at a line's start
      {u"あいティう", 3, {u"あい", u"ティう"}},              // nor a small letter
      {u"窓に灯りを上げる", 7, {u"窓に灯りを", u"上げる"}},  // nor within a word
      {u"すれちがい所だ", 6, {u"すれちがい所", u"だ"}},      // a word may continue after hiragana
      {u"他說《藍》嗎", 4, {u"他說", u"《藍》嗎"}},          // no bracket at its end or start
      {u"unbreakable", 2, {u"unbreakable"}},
      {u"a\nb", 9, {u"a", u"b"}},
      {u"", 9, {u""}},
  };
  for (auto& [text, width, lines] : cases) EXPECT_EQ(BreakLines(text, 10, Weight::Regular, width * 10), lines);
  constexpr const char16_t* full = u"あいう、えおかきくけこさしす";  // two full lines
  EXPECT_EQ(BreakLines(full, 10, Weight::Regular, 70).size(), 2u);
  EXPECT_EQ(BreakLines(full, 10, Weight::Regular, 70, true).front(), u"あいう、");
}

/// Text of three lines would be written smaller than all the rest.
TEST(StandinTest, SpeechAndNotesFitIntoTheWindow) {
  constexpr float size = 44, widths[] = {1400, 1440};
  for (int title : {1, 2}) {
    auto check = [&](std::string_view text) {
      if (text.find("\\n") != text.npos) return;  // its writer has chosen the line breaks
      auto lines = BreakLines(ToUtf16(text), size, Weight::Regular, widths[title - 1]);
      EXPECT_LE(lines.size(), 2u) << text;
    };
    auto folder = fmt::format("assets/stories/ka{}/", title);
    std::ifstream story(folder + "Story.txt"), tables(folder + "Tables.txt");
    std::string line, table;
    while (std::getline(story, line)) {
      auto text = Trim(line);
      for (auto language : {"en ", "ja ", "zh "})
        if (text.starts_with(language)) check(text.substr(3));
    }
    while (std::getline(tables, line)) {
      if (line.starts_with("table ")) table = line.substr(6);
      if (table != "people" && table != "gifts" && table != "clues") continue;
      for (auto cell : Split(line, '|')) check(Trim(cell));
    }
  }
}

TEST(StandinTest, SetsAnyFieldByName) {
  auto frame = std::make_shared<Game::UpdateFrame>();
  auto& type = Game::UpdateFrame::GetMessageType();
  auto set = [&](const char* path, const char* value) -> std::string {
    try {
      SetField(type, frame.get(), path, value);
      return "";
    } catch (const std::runtime_error& error) {
      return error.what();
    }
  };
  EXPECT_EQ(set("ScriptCtr.FlashAnimCtr[5]", "1"), "");
  EXPECT_EQ(set("ScriptCtr.Choice.Values[1].Name", "はい"), "");
  EXPECT_EQ(set("ScriptCtr.Choice.Values[1].Selected", "true"), "");
  EXPECT_EQ(set("ScriptData.SpfFlg", "1,2,3"), "");
  EXPECT_EQ(frame->ScriptCtr.FlashAnimCtr, (std::vector<int32_t>{0, 0, 0, 0, 0, 1}));
  EXPECT_EQ(frame->ScriptCtr.Choice.Values.at(1).Name, (std::vector<int32_t>{u'は', u'い'}));
  EXPECT_EQ(Describe(frame),
            "Game.UpdateFrame ScriptData.SpfFlg=1,2,3 ScriptCtr.Choice.Values[1].Name=12399,12356 "
            "ScriptCtr.Choice.Values[1].Selected=true ScriptCtr.FlashAnimCtr=0,0,0,0,0,1");

  EXPECT_EQ(Describe(AnyMessage::Copy(Game::UpdateFrame{.FuncName = std::string("a\0b", 3)})),
            "Game.UpdateFrame FuncName=<3 bytes>");

  EXPECT_EQ(set("ScriptCtr.Nothing", "1"), "Game.HsScriptCtr has no field 'Nothing'");
  EXPECT_EQ(set("ScriptCtr", "1"), "'ScriptCtr' holds fields of its own: name one");
  EXPECT_EQ(set("IsGameMain", "yes"), "'yes' is not true or false");
  EXPECT_EQ(set("SystemDialogMode", "1x"), "'1x' is not a number");
  EXPECT_EQ(set("ScriptData.SpfFlg[-1]", "1"), "-1 is not an index from 0 to 1000");
  EXPECT_EQ(set("IsGameMain[0]", "true"), "'IsGameMain' is not a list");
}

/// In a long menu, the rows stand closer together.
TEST(StandinTest, ATouchMeetsTheNearestRow) {
  std::vector<char> buffer(1000);
  FrontEnd frontEnd{buffer, nullptr};
  Rooms rooms;
  Stage stage(frontEnd, rooms, Canvas(SpriteMemBlock, FontControlInfoMemBlock, true), "", "");
  for (int count : {2, 4, 7}) {
    stage.Rows.Show(std::vector<RowList::Row>(size_t(count)), RowList::Kind::Title);
    std::map<int, int> heights;
    for (float y = 0; y < 1080; ++y) ++heights[stage.Rows.Find(Canvas::ToCore({312, y}))];
    for (int row = 0; row < count; ++row) EXPECT_NEAR(heights[row], heights[0], 2) << row << " of " << count;
  }
}

/// A long list also shows more rows where there is no window: otherwise, a menu of thirteen would show only a few.
TEST(StandinTest, AListUsesTheRoomAboveTheWindow) {
  std::vector<char> buffer(1000);
  FrontEnd frontEnd{buffer, nullptr};
  Rooms rooms;
  Stage stage(frontEnd, rooms, Canvas(SpriteMemBlock, FontControlInfoMemBlock, true), "", "");
  auto countInView = [&](const std::string& detail, int lowerEdge) {
    stage.Rows.Show(std::vector<RowList::Row>(13, {.Text = u"", .Detail = detail}));
    std::set<int> rows;
    for (int y = 0; y < 1080; ++y) {
      int row = stage.Rows.Find(Canvas::ToCore({1404, float(y)}));
      if (row < 0) continue;
      EXPECT_LT(y, lowerEdge);
      rows.insert(row);
    }
    return rows.size();
  };
  constexpr int window = 740, hints = 1000;
  EXPECT_EQ(countInView("", hints), 6);
  EXPECT_EQ(countInView("What it is", window), 4);
  stage.Window.Say("", "Somebody speaks.");
  EXPECT_EQ(countInView("", window), 4);
}

}  // namespace Kas::Standin
