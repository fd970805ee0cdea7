#pragma once

#include <array>
#include <functional>
#include <map>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "protocol/AnyMessage.h"
#include "standin/Rooms.h"

namespace Kas::Standin {

/// A text in Japanese, traditional Chinese and English: the front end numbers languages in this order. A missing
/// translation is replaced with the English text.
using LocalizedText = std::array<std::string, 3>;

/// A line of a story, with the lines below that belong to it: its words, the options of a choice, the pieces of a game,
/// the rows of a table.
struct Line {
  std::string File = {};
  int Number = 0;
  std::string Command = {};
  std::vector<std::string> Arguments = {};
  LocalizedText Text = {};
  std::vector<Line> Options = {};  // their command is `*`, or `row` in a table

  /// Returns an argument, or `fallback` if the line has fewer.
  std::string_view Get(size_t index, std::string_view fallback = "") const;
  float GetNumber(size_t index, float fallback) const;
  /// Calls `take` for each argument of the form Name=value. Errors that it throws are reported with the line's place.
  void ReadFields(size_t first, const std::function<void(std::string_view name, std::string_view value)>& take) const;
  /// Returns the message that the arguments describe: `Game.FadeInfo FinalDisp=true FinalColor=255`.
  AnyMessage ReadMessage() const;
  /// Returns the index of the argument `if` or `unless`, which begins an option's condition; the number of arguments if
  /// there is no condition.
  size_t FindCondition() const;
  [[noreturn]] void Fail(std::string_view reason) const;  // throws an error such as "Main.txt:12: ..."
};

struct StoryError : std::runtime_error {
  using runtime_error::runtime_error;
};

/// All lines of an archive, in the order of its files, with the scenes that divide them.
struct Script {
  /// Reads an archive, in which each file follows a line `=== NAME`.
  explicit Script(std::string_view archive);

  size_t Find(std::string_view scene, const Line& from) const;  // the scene's first line
  /// Returns the number of the name that a piece of `look` or `walk` has. All these names are numbered from 100 on, in
  /// the order of the story. -1 for a piece without a name.
  int GetNameNumber(const Line& piece) const;
  /// Returns a line's scene, and how many lines after its beginning the line is. Before all scenes, the name is empty.
  std::pair<std::string_view, size_t> GetPlace(size_t line) const;
  /// Returns the line at such a place, which may come from another version of the story: the scene's last line if the
  /// scene has become shorter, none if the scene is gone.
  std::optional<size_t> FindPlace(std::string_view scene, size_t offset) const;
  const Line* FindRow(std::string_view table, std::string_view id) const;
  /// Returns a table's entries, without rows such as `bolt.` and `wool+`, which only hold more text for another row.
  std::vector<const Line*> GetRows(std::string_view table) const;
  size_t GetRowIndex(std::string_view table, const Line& row) const;  // the index of a row in GetRows
  /// Returns the row that holds the text about another one: `bolt.` for `bolt`.
  const Line* FindText(std::string_view table, const Line& row) const { return FindRow(table, row.Arguments[0] + "."); }
  /// Finds a line such as `person nao`, `word save` or `table clues` by its first two words. If there are several,
  /// returns the last one.
  const Line* FindNamed(std::string_view command, std::string_view name) const;

  std::vector<Line> Lines;
  bool AsksIfBegun = false;  // some choice of the story depends on Key::HasBegun
  std::map<std::string, size_t, std::less<>> Scenes;
  Kas::Standin::Rooms Rooms;  // in 3D

 private:
  void Check() const;
  std::map<std::pair<std::string, std::string>, size_t> linesByName_;
};

}  // namespace Kas::Standin
