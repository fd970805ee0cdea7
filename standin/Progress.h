#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "standin/Script.h"

namespace Kas::Standin {

/// How far the player has come: all that a save holds.
struct Progress {
  size_t At = 0;                // the line that runs
  std::vector<size_t> Calls;    // the lines that `back` leads to
  std::vector<size_t> Said;     // the last lines that were said
  std::vector<size_t> Lasting;  // lines that hold from then on, such as "frame" and "on"
  std::map<std::string, int, std::less<>> Values;
  int Chapter = 0, Part = 0;
  std::string Room, Person, Music;
  std::vector<std::string> World;  // what stands in the room, if it is in 3D
  bool IsKept = false;             // from its first save on: see Saves::KeepUp

  int GetValue(std::string_view name) const;  // 0 where there is none
  /// Whether a line's words from the first to the last one hold: "NAME", "NAME VALUE", "NAME < VALUE".
  bool Holds(const Line& line, size_t first, size_t last) const;
  bool Offers(const Line& option) const;  // it has no condition, or its condition holds

  /// Whether the player has come further since then, or done something. What moves by itself is no deed, and where
  /// somebody looks only once they rest there.
  bool HasGoneOnSince(const Progress& before) const;

  /// Places are kept as their scene and the lines since, so that a save survives changes elsewhere.
  std::string Write(const Script& script) const;
  /// None if the story has no such place any more.
  static std::optional<Progress> Read(const Script& script, const std::string& save);
};

}  // namespace Kas::Standin
