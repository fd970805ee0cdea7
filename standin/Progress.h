#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "standin/Script.h"

namespace Kas::Standin {

/// The player's progress in the story: all that a save holds.
struct Progress {
  size_t CurrentLine = 0;           // its index in Script::Lines
  std::vector<size_t> Calls;        // the lines that `back` leads to
  std::vector<size_t> SpokenLines;  // the last lines that were said
  std::vector<size_t> Lasting;      // lines that stay in effect, such as `frame` and `on`
  std::map<std::string, int, std::less<>> Values;
  int Chapter = 0, Part = 0;
  std::string Room, Person, Music;
  std::vector<std::string> World;  // the state of a 3D room: see World::GetState
  bool HasCheckpoint = false;      // the story has saved before: see Saves::UpdateCheckpoint

  int GetValue(std::string_view name) const;  // 0 if there is none
  /// Whether a condition holds, in a line's words from `first` to `last`: `NAME`, `NAME VALUE`, `NAME < VALUE`.
  bool IsConditionMet(const Line& line, size_t first, size_t last) const;
  bool IsAvailable(const Line& option) const;  // it has no condition, or its condition holds

  /// Whether the player has got further since then, or has done something. Values that change by themselves don't
  /// count, and neither do the player's position and view while they are moving.
  bool HasAdvancedSince(const Progress& before) const;

  /// Returns a save as a string. It names each line by its scene and its distance from the scene's beginning, so that
  /// the save survives changes elsewhere in the story.
  std::string Write(const Script& script) const;
  /// Reads a save. Returns nothing if the story no longer has the place that it leads to.
  static std::optional<Progress> Read(const Script& script, const std::string& save);
};

}  // namespace Kas::Standin
