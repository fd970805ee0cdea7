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

/// In Japanese, traditional Chinese and English, as the front end counts them. A missing one is the English one.
using Words = std::array<std::string, 3>;

/// A line of a story. What stands below it belongs to it: its words, the options of a choice, the pieces of a game, the
/// rows of a table.
struct Line {
  std::string File = {};
  int Number = 0;
  std::string Command = {};
  std::vector<std::string> Arguments = {};
  Words Text = {};
  std::vector<Line> Options = {};  // their own command is "*", and "row" in a table

  /// An argument, or the default where the line is shorter.
  std::string_view Get(size_t index, std::string_view otherwise = "") const;
  float GetNumber(size_t index, float otherwise) const;
  /// Hands on each argument of the form Name=value. What its taker throws names the line.
  void ReadFields(size_t first, const std::function<void(std::string_view name, std::string_view value)>& take) const;
  /// A message with such fields behind its name: "Game.FadeInfo FinalDisp=true FinalColor=255".
  AnyMessage ReadMessage() const;
  /// Where an option's "if NAME" or "unless NAME" begins; behind the last word if it has none.
  size_t FindCondition() const;
  [[noreturn]] void Refuse(std::string_view reason) const;  // "Main.txt:12: ..."
};

struct StoryError : std::runtime_error {
  using runtime_error::runtime_error;
};

/// All lines of an archive, in the order of its files, with the scenes that divide them.
struct Script {
  /// Reads an archive: each file after a line "=== NAME".
  explicit Script(std::string_view archive);

  size_t Find(std::string_view scene, const Line& from) const;  // the scene's first line
  /// The names of things that can be touched are numbered in the order of the story, from 100 on; -1 for others.
  int GetTag(const Line& piece) const;
  /// Where a line is: its scene, and how many lines further on. Above all scenes, the name is empty.
  std::pair<std::string_view, size_t> GetPlace(size_t line) const;
  /// The line at such a place, which another version of the story may have told. Where its scene has become shorter,
  /// that is the scene's last line; none where the scene is gone.
  std::optional<size_t> FindPlace(std::string_view scene, size_t after) const;
  const Line* FindRow(std::string_view table, std::string_view id) const;
  /// All that a table lists. Rows such as "bolt." and "wool+" only hold further words of another one.
  std::vector<const Line*> GetRows(std::string_view table) const;
  size_t GetNumber(std::string_view table, const Line& row) const;  // its place among them, from 0
  /// The text of a row: "bolt." for "bolt".
  const Line* FindText(std::string_view table, const Line& row) const { return FindRow(table, row.Arguments[0] + "."); }
  /// Lines such as "person nao", "word save" and "table clues", by their first words. The last one counts.
  const Line* FindNamed(std::string_view command, std::string_view name) const;

  std::vector<Line> Lines;
  bool AsksIfBegun = false;  // some choice of the story depends on Key::HasBegun
  std::map<std::string, size_t, std::less<>> Scenes;
  Kas::Standin::Rooms Rooms;  // in 3D

 private:
  void Check() const;
  std::map<std::pair<std::string, std::string>, size_t> named_;
};

}  // namespace Kas::Standin
