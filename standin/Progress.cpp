#include "standin/Progress.h"

#include <fmt/format.h>

#include <algorithm>
#include <ranges>
#include <sstream>

#include "standin/Keys.h"

namespace Kas::Standin {

int Progress::GetValue(std::string_view name) const {
  auto found = Values.find(name);
  return found == Values.end() ? 0 : found->second;
}

bool Progress::Holds(const Line& line, size_t first, size_t last) const {
  int value = GetValue(line.Get(first));
  if (last <= first) return value != 0;
  auto sign = last > first + 1 ? line.Get(first + 1) : "=";
  int other = int(line.GetNumber(last, 0));
  if (sign == "<") return value < other;
  if (sign == ">") return value > other;
  if (sign != "=") line.Refuse(fmt::format("'{}' is none of < = >", sign));
  return value == other;
}

bool Progress::Offers(const Line& option) const {
  size_t condition = option.FindCondition();
  if (condition == option.Arguments.size()) return true;
  return Holds(option, condition + 1, option.Arguments.size() - 1) == (option.Arguments[condition] == "if");
}

/// Games within scenes that answer others have signs of their own before each name.
static bool IsDeed(const std::pair<const std::string, int>& value) {
  std::string_view name = value.first, game = Key::Game;
  if (!name.starts_with(game)) return true;
  name.remove_prefix(std::min(name.find_first_not_of('>', game.size()), name.size()));
  return std::ranges::find(Key::Restless, name) == std::end(Key::Restless);
}

bool Progress::HasGoneOnSince(const Progress& before) const {
  auto getDeeds = [](auto& values) { return values | std::views::filter(IsDeed); };
  return At != before.At || Calls != before.Calls || !std::ranges::equal(getDeeds(Values), getDeeds(before.Values));
}

std::string Progress::Write(const Script& script) const {
  auto [scene, line] = script.GetPlace(At);
  std::string save = fmt::format("scene {}\nline {}\nchapter {}\npart {}\nroom {}\nperson {}\nmusic {}\n", scene, line,
                                 Chapter, Part, Room, Person, Music);
  for (auto& [name, value] : Values) save += fmt::format("value {} {}\n", value, name);
  auto writePlaces = [&](const char* key, const std::vector<size_t>& places) {
    for (size_t place : places) {
      auto [inScene, after] = script.GetPlace(place);
      save += fmt::format("{} {} {}\n", key, after, inScene);
    }
  };
  writePlaces("call", Calls);
  writePlaces("said", Said);
  writePlaces("lasting", Lasting);
  for (auto& line : World) save += fmt::format("world {}\n", line);
  return save;
}

/// Of what was said, and of what holds, the lines that are gone are left out.
std::optional<Progress> Progress::Read(const Script& script, const std::string& save) {
  Progress progress;
  std::map<std::string, std::string> kept;
  bool isThere = true;
  std::istringstream lines(save);
  for (std::string key, text; lines >> key && lines.get() && std::getline(lines, text);) {
    auto name = text.substr(text.find(' ') + 1);  // behind a number
    auto number = std::atoi(text.c_str());
    auto take = [&](std::vector<size_t>& places) {
      auto place = script.FindPlace(name, size_t(std::max(number, 0)));
      if (place) places.push_back(*place);
      return place.has_value();
    };
    if (key == "value") progress.Values[name] = number;
    else if (key == "call") isThere &= take(progress.Calls);
    else if (key == "said") take(progress.Said);
    else if (key == "lasting") take(progress.Lasting);
    else if (key == "world") progress.World.push_back(text);
    else kept[key] = text;
  }
  auto at = script.FindPlace(kept["scene"], size_t(std::max(std::atoi(kept["line"].c_str()), 0)));
  if (!at || !isThere || kept["line"].empty()) return {};
  progress.At = *at;
  progress.Chapter = std::atoi(kept["chapter"].c_str());
  progress.Part = std::atoi(kept["part"].c_str());
  progress.Room = kept["room"];
  progress.Person = kept["person"];
  progress.Music = kept["music"];
  return progress;
}

}  // namespace Kas::Standin
