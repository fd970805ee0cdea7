#include "standin/Script.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/Text.h"
#include "engine/Unicode.h"
#include "protocol/game/UpdateFrame.h"
#include "standin/Fields.h"
#include "standin/Keys.h"
#include "standin/Progress.h"
#include "standin/Records.h"
#include "standin/games/MiniGame.h"

namespace Kas::Standin {

std::string_view Line::Get(size_t index, std::string_view fallback) const {
  return index < Arguments.size() ? std::string_view(Arguments[index]) : fallback;
}

float Line::GetNumber(size_t index, float fallback) const {
  if (index >= Arguments.size()) return fallback;
  auto& text = Arguments[index];
  auto number = ToNumber<float>(text);
  if (!number) Fail(fmt::format("'{}' is not a number", text));
  return *number;
}

void Line::ReadFields(size_t first, const std::function<void(std::string_view, std::string_view)>& take) const {
  for (size_t i = first; i < Arguments.size(); ++i) {
    std::string_view text = Arguments[i];
    auto equals = text.find('=');
    if (equals == text.npos) Fail("a field is set like Name=value");
    try {
      take(text.substr(0, equals), text.substr(equals + 1));
    } catch (const std::runtime_error& error) {
      Fail(error.what());
    }
  }
}

AnyMessage Line::ReadMessage() const {
  auto* type = MessageType::Find(Get(0));
  if (!type) Fail(fmt::format("no message is called '{}'", Get(0)));
  AnyMessage message(*type);
  ReadFields(1, [&](auto name, auto value) { SetField(*type, message.Get(), name, value); });
  return message;
}

size_t Line::FindCondition() const {
  auto found =
      std::find_if(Arguments.begin(), Arguments.end(), [](auto& word) { return word == "if" || word == "unless"; });
  return size_t(found - Arguments.begin());
}

void Line::Fail(std::string_view reason) const { throw StoryError(fmt::format("{}:{}: {}", File, Number, reason)); }

namespace {

enum class Text { None, Needed, Optional };
struct Command {
  std::string_view Name;
  size_t MinArguments, MaxArguments;
  Text Words = Text::None;
  std::string_view Values = "";  // 'n' for each number among the arguments, 'c' for each colour
};

constexpr size_t any = 1000;
constexpr Command game{"", 0, any, Text::Optional};
constexpr Command commands[] = {
    {"scene", 1, 1},
    {"go", 1, 1},
    {"call", 1, 1},
    {"back", 0, 0},
    {"end", 0, 1},
    {"set", 1, 2, Text::None, "-n"},
    {"if", 2, 4},
    {"unless", 2, 4},
    {"say", 0, 1, Text::Needed},
    {"person", 1, 3, Text::Needed, "-nn"},
    {"choose", 0, 1},
    {"topics", 0, 1, Text::Needed},
    {"*", 1, any, Text::Optional},
    {"table", 1, 1},
    {"gain", 1, 1},
    {"handbook", 0, 0},
    {"row", 1, any, Text::Needed},
    {"room", 1, 2, Text::None, "-n"},
    {"card", 1, 1},
    {"announce", 1, 1},
    {"show", 1, 1},
    {"hide", 0, 0},
    {"fade", 1, 3, Text::None, "-nc"},
    {"wait", 1, 1, Text::None, "n"},
    {"music", 1, 1, Text::None, "n"},
    {"sound", 1, 2, Text::None, "nn"},
    {"voice", 1, 1, Text::None, "n"},
    {"movie", 1, 1, Text::None, "n"},
    {"title", 1, 2},
    {"chapter", 2, 3, Text::None, "nnn"},
    {"autosave", 0, 1},
    {"send", 1, any},
    {"frame", 1, any},
    {"on", 3, any},
    {"ignore", 0, 0},
    {"window", 4, 4, Text::None, "-nn"},
    {"label", 3, 3, Text::None, "-nn"},
    {"next", 4, 5, Text::None, "-nn-n"},
    {"text", 6, 6, Text::None, "nnnnnc"},
    {"name", 4, 4, Text::None, "nnnc"},
    {"shade", 1, 1, Text::None, "c"},
    {"rows", 8, 8, Text::None, "-nnnnncc"},
    {"items", 8, 8, Text::None, "-nnnnncc"},
    {"hints", 3, 3, Text::None, "nnn"},
    {"notice", 9, 9, Text::None, "nnnncnnnn"},
    {"living", 4, 5, Text::None, "--nn"},
    {"lower", 3, 3, Text::None, "--n"},
    {"word", 1, 1, Text::Needed},
    {"draw", 1, any},
    {"sprite", 1, any},
    {"polygon", 1, any},
    {"stand", 1, 4, Text::None, "-nnn"},
    {"touch", 0, any},
    {"light", 1, 1, Text::None, "c"},
    {"play", 1, 2, Text::None, "-n"},
    {"box", 1, any},
    {"letters", 1, any, Text::Needed},
    {"clear", 0, 0},
};

bool IsChoice(const Line& line) { return line.Command == "choose" || line.Command == "topics"; }
bool HasOptions(const Line& line) { return IsChoice(line) || MiniGame::Exists(line.Command); }

const Command* FindCommand(std::string_view name) {
  if (MiniGame::Exists(name)) return &game;
  auto found = std::find_if(std::begin(commands), std::end(commands), [&](auto& each) { return each.Name == name; });
  return found == std::end(commands) ? nullptr : found;
}

/// Splits a line at spaces, except within double quotes.
std::vector<std::string> Split(std::string_view text) {
  std::vector<std::string> words;
  bool isQuoted = false, isInWord = false;
  for (char letter : text) {
    if (letter == '"') isQuoted = !isQuoted;
    else if (letter == ' ' && !isQuoted) isInWord = false;
    else {
      if (!isInWord) words.emplace_back();
      isInWord = true;
      words.back() += letter;
      continue;
    }
    if (letter == '"' && !isInWord) words.emplace_back(), isInWord = true;
  }
  return words;
}

std::string Unescape(std::string_view text) {
  std::string result(text);
  ReplaceAll(result, "\\n", "\n");
  return result;
}

/// `WORDS | English | 日本語 | 中文`: the last three columns are the line's text, the others are words like the first.
Line Read(std::string_view text, const std::string& file, int number) {
  Line line{.File = file, .Number = number};
  std::vector<std::string_view> columns;
  for (auto column : Kas::Split(text, '|'))
    if (!Trim(column).empty()) columns.push_back(Trim(column));
  if (columns.empty()) line.Fail("there is nothing between its bars");
  size_t textCount = std::min<size_t>(columns.size() - 1, 3);
  constexpr size_t languageOrder[] = {2, 0, 1};
  for (size_t i = 0; i < textCount; ++i)
    line.Text[languageOrder[i]] = Unescape(columns[columns.size() - textCount + i]);
  for (size_t i = 0; i < columns.size() - textCount; ++i)
    for (auto& word : Split(columns[i])) line.Arguments.push_back(std::move(word));
  return line;
}

/// Adds a text in one language to the line above it. Returns false for other lines.
bool AddText(std::vector<Line>& lines, std::string_view text, const std::string& file, int number) {
  constexpr std::string_view languages[] = {"ja", "zh", "en"};
  for (size_t i = 0; i < 3; ++i) {
    if (!text.starts_with(languages[i]) || text.size() < 3 || text[2] != ' ') continue;
    if (lines.empty()) Line{.File = file, .Number = number}.Fail("these words need a command above them");
    auto& line = lines.back().Options.empty() ? lines.back() : lines.back().Options.back();
    line.Text[i] = Unescape(text.substr(text.find_first_not_of(' ', 3)));
    return true;
  }
  return false;
}

void Add(std::vector<Line>& lines, std::string_view text, const std::string& file, int number) {
  if (AddText(lines, text, file, number)) return;
  auto line = Read(text, file, number);
  if (!lines.empty() && lines.back().Command == "table" && text.find('|') != text.npos) {
    line.Command = "row";
    return lines.back().Options.push_back(std::move(line));
  }
  line.Command = line.Arguments.front();
  line.Arguments.erase(line.Arguments.begin());
  if (line.Command != "*") lines.push_back(std::move(line));
  else if (lines.empty() || !HasOptions(lines.back())) line.Fail("an option needs a choice above it");
  else lines.back().Options.push_back(std::move(line));
}

/// Reads a line's values in the same way as playing it will, so that mistakes are reported before the story starts.
void CheckValues(const Line& line, std::string_view values) {
  auto& word = line.Command;
  for (size_t i = 0; i < std::min(line.Arguments.size(), values.size()); ++i)
    if (values[i] == 'c') Rgb::Read(line, i);
    else if (values[i] == 'n' && line.Get(i) != "off" && line.Get(i) != "tap") line.GetNumber(i, 0);
  if (word == "fade" && line.Get(0) != "in" && line.Get(0) != "out") line.Fail("'fade' needs 'in' or 'out'");
  if (word == "if" || word == "unless") Progress().IsConditionMet(line, 0, line.Arguments.size() - 2);
  if (word == "*") Progress().IsAvailable(line);
  if (word == "send") line.ReadMessage();
  if (word == "frame") {
    Game::UpdateFrame frame;
    line.ReadFields(0, [&](auto name, auto value) { SetField(frame.GetMessageType(), &frame, name, value); });
  }
  if (word == "draw" || word == "sprite" || word == "box" || word == "letters" || word == "polygon")
    Records().Execute(line, "");
}

constexpr std::string_view noWords = "its words are missing: they come after a |, or after 'en' in the next line";

void CheckLine(Line& line) {
  auto* command = FindCommand(line.Command);
  if (!command) line.Fail(fmt::format("there is no command '{}'", line.Command));
  auto words = std::find_if(line.Text.begin(), line.Text.end(), [](auto& text) { return !text.empty(); });
  bool hasText = words != line.Text.end();
  if (!hasText && command->Words == Text::Needed) line.Fail(noWords);
  if (size_t count = line.Arguments.size(); count < command->MinArguments || count > command->MaxArguments)
    line.Fail(fmt::format("'{}' has too {} arguments", line.Command, count < command->MinArguments ? "few" : "many"));
  CheckValues(line, command->Values);
  if (hasText && command->Words == Text::None) line.Fail(fmt::format("'{}' takes no words", line.Command));
  if (!hasText) return;
  auto& english = line.Text[2];
  if (english.empty()) english = *words;
  for (auto& text : line.Text)
    if (text.empty()) text = english;
}

/// Checks a line such as `room car-cabin/aisle/lamp-*`, which names a 3D room, one of its cameras, and models to hide.
void CheckView(const Rooms& rooms, const Line& line) {
  auto parts = Kas::Split(line.Arguments[0], '/');
  auto room = rooms.find(parts[0]);
  if (room == rooms.end() || parts.size() < 2) return;
  if (!room->second.Cameras.contains(parts[1]))
    line.Fail(fmt::format("there is no camera '{}' in '{}'", parts[1], parts[0]));
  for (size_t i = 2; i < parts.size(); ++i) {
    auto& models = room->second.Models;
    if (std::none_of(models.begin(), models.end(), [&](auto& model) { return Matches(parts[i], model.Name); }))
      line.Fail(fmt::format("there is no '{}' in '{}'", parts[i], parts[0]));
  }
}

/// Checks that each option of a line leads somewhere.
void CheckOptions(const Script& script, const Line& line) {
  if (line.Options.empty() && line.Command != "open") line.Fail("there is nothing to choose");
  for (auto& option : line.Options) {
    bool isAnswer = option.Arguments[0] == "right" || option.Arguments[0] == "say";
    if (IsChoice(line)) {
      if (option.Text[2].empty()) option.Fail(noWords);
      if (option.Arguments.size() > 1 && option.FindCondition() != 1)
        option.Fail("an option needs a scene, and only 'if' or 'unless' can follow it");
    }
    if (IsChoice(line) || !isAnswer) script.Find(option.Arguments[0], option);
    for (size_t i = 1; i < option.FindCondition(); ++i)
      if (auto& subject = option.Arguments[i]; subject.find(',') != subject.npos) Area::Read(option, subject);
  }
}

}  // namespace

Script::Script(std::string_view archive) {
  std::string file = "the archive";
  int number = 0;
  for (auto text : Kas::Split(archive, '\n')) {
    ++number;
    if (text.starts_with("=== ")) {
      file = text.substr(4);
      number = 0;
      continue;
    }
    if (constexpr std::string_view rooms = "rooms/"; file.starts_with(rooms)) {
      ReadRoomLine(Rooms[file.substr(rooms.size())], text);
      continue;
    }
    text = Trim(SkipByteOrderMark(text));
    if (!text.empty() && text[0] != '#') Add(Lines, text, file, number);
  }
  for (size_t i = 0; i < Lines.size(); ++i) {
    auto& line = Lines[i];
    CheckLine(line);
    for (auto& option : line.Options) {
      CheckLine(option);
      AsksIfBegun |= IsChoice(line) && option.Get(option.FindCondition() + 1) == Key::HasBegun;
    }
    linesByName_[{line.Command, std::string(line.Get(0))}] = i;
    if (line.Command == "scene" && !Scenes.emplace(line.Arguments[0], i).second)
      line.Fail("there are two of this name");
  }
  Check();
}

size_t Script::Find(std::string_view scene, const Line& from) const {
  auto found = Scenes.find(scene);
  if (found == Scenes.end()) from.Fail(fmt::format("there is no scene '{}'", scene));
  return found->second;
}

int Script::GetNameNumber(const Line& piece) const {
  int number = 100;
  for (auto& line : Lines) {
    if (line.Command != "look" && line.Command != "walk") continue;
    for (auto& each : line.Options) {
      bool hasName = !each.Text[2].empty();
      if (&each == &piece) return hasName ? number : -1;
      number += hasName;
    }
  }
  return -1;
}

std::pair<std::string_view, size_t> Script::GetPlace(size_t line) const {
  size_t start = std::min(line, Lines.size() - 1);
  while (start > 0 && Lines[start].Command != "scene") --start;
  return {Lines[start].Command == "scene" ? Lines[start].Get(0) : "", line - start};
}

std::optional<size_t> Script::FindPlace(std::string_view scene, size_t offset) const {
  auto found = Scenes.find(scene);
  if (found == Scenes.end() && !scene.empty()) return {};
  size_t at = found == Scenes.end() ? 0 : found->second;
  while (offset-- > 0 && at + 1 < Lines.size() && Lines[at + 1].Command != "scene") ++at;
  return at;
}

const Line* Script::FindNamed(std::string_view command, std::string_view name) const {
  auto found = linesByName_.find({std::string(command), std::string(name)});
  return found == linesByName_.end() ? nullptr : &Lines[found->second];
}

const Line* Script::FindRow(std::string_view table, std::string_view id) const {
  auto* rows = FindNamed("table", table);
  if (!rows) return nullptr;
  for (auto& row : rows->Options)
    if (row.Arguments[0] == id) return &row;
  return nullptr;
}

std::vector<const Line*> Script::GetRows(std::string_view table) const {
  std::vector<const Line*> rows;
  if (auto* all = FindNamed("table", table))
    for (auto& row : all->Options)
      if (auto& id = row.Arguments[0]; !id.ends_with('.') && !id.ends_with('+')) rows.push_back(&row);
  return rows;
}

size_t Script::GetRowIndex(std::string_view table, const Line& row) const {
  auto rows = GetRows(table);
  return size_t(std::find(rows.begin(), rows.end(), &row) - rows.begin());
}

/// Checks before the story starts that it has all the scenes, people and clues that its lines name.
void Script::Check() const {
  if (Lines.empty()) throw StoryError("the archive holds no story");
  for (auto& line : Lines) {
    if (line.Command == "go" || line.Command == "call") Find(line.Arguments[0], line);
    if (line.Command == "if" || line.Command == "unless" || line.Command == "on") Find(line.Arguments.back(), line);
    if (HasOptions(line)) CheckOptions(*this, line);
    if (line.Command == "look" || line.Command == "walk")
      for (size_t i = 1; i < line.Arguments.size(); ++i) Find(line.Arguments[i], line);  // those after `until`
    if (line.Command == "room") CheckView(Rooms, line);
    bool isSaid = line.Command == "say" || line.Command == "topics";
    if (isSaid && !line.Arguments.empty() && !FindNamed("person", line.Arguments[0]))
      line.Fail(fmt::format("there is no line 'person {}'", line.Arguments[0]));
    if (line.Command == "gain" && !FindRow("clues", line.Arguments[0]))
      line.Fail(fmt::format("there is no clue '{}'", line.Arguments[0]));
  }
}

}  // namespace Kas::Standin
