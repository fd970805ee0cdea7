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

bool Progress::IsConditionMet(const Line& line, size_t first, size_t last) const {
  int value = GetValue(line.Get(first));
  if (last <= first) return value != 0;
  auto sign = last > first + 1 ? line.Get(first + 1) : "=";
  int other = int(line.GetNumber(last, 0));
  if (sign == "<") return value < other;
  if (sign == ">") return value > other;
  if (sign != "=") line.Fail(fmt::format("'{}' is not one of < = >", sign));
  return value == other;
}

bool Progress::IsAvailable(const Line& option) const {
  size_t condition = option.FindCondition();
  if (condition == option.Arguments.size()) return true;
  return IsConditionMet(option, condition + 1, option.Arguments.size() - 1) == (option.Arguments[condition] == "if");
}

/// Whether a value counts for HasAdvancedSince. After their prefix, a game's values have a `>` for each of the Calls in
/// which it is played, such as a scene of another game.
static bool CountsAsProgress(const std::pair<const std::string, int>& value) {
  std::string_view name = value.first, game = Key::Game;
  if (!name.starts_with(game)) return true;
  name.remove_prefix(std::min(name.find_first_not_of('>', game.size()), name.size()));
  return std::ranges::find(Key::Volatile, name) == std::end(Key::Volatile);
}

bool Progress::HasAdvancedSince(const Progress& before) const {
  auto getCounted = [](auto& values) { return values | std::views::filter(CountsAsProgress); };
  return CurrentLine != before.CurrentLine || Calls != before.Calls ||
         !std::ranges::equal(getCounted(Values), getCounted(before.Values));
}

std::string Progress::Write(const Script& script) const {
  auto [scene, line] = script.GetPlace(CurrentLine);
  std::string save = fmt::format("scene {}\nline {}\nchapter {}\npart {}\nroom {}\nperson {}\nmusic {}\n", scene, line,
                                 Chapter, Part, Room, Person, Music);
  for (auto& [name, value] : Values) save += fmt::format("value {} {}\n", value, name);
  auto writePlaces = [&](const char* key, const std::vector<size_t>& places) {
    for (size_t place : places) {
      auto [inScene, offset] = script.GetPlace(place);
      save += fmt::format("{} {} {}\n", key, offset, inScene);
    }
  };
  writePlaces("call", Calls);
  writePlaces("said", SpokenLines);
  writePlaces("lasting", Lasting);
  for (auto& line : World) save += fmt::format("world {}\n", line);
  return save;
}

/// Lines of the log, and lasting ones, are left out if the story no longer has them.
std::optional<Progress> Progress::Read(const Script& script, const std::string& save) {
  Progress progress;
  std::map<std::string, std::string> fields;
  bool hasAllCalls = true;
  std::istringstream lines(save);
  for (std::string key, text; lines >> key && lines.get() && std::getline(lines, text);) {
    auto name = text.substr(text.find(' ') + 1);  // after a number
    auto number = std::atoi(text.c_str());
    auto addPlace = [&](std::vector<size_t>& places) {
      auto place = script.FindPlace(name, size_t(std::max(number, 0)));
      if (place) places.push_back(*place);
      return place.has_value();
    };
    if (key == "value") progress.Values[name] = number;
    else if (key == "call") hasAllCalls &= addPlace(progress.Calls);
    else if (key == "said") addPlace(progress.SpokenLines);
    else if (key == "lasting") addPlace(progress.Lasting);
    else if (key == "world") progress.World.push_back(text);
    else fields[key] = text;
  }
  auto at = script.FindPlace(fields["scene"], size_t(std::max(std::atoi(fields["line"].c_str()), 0)));
  if (!at || !hasAllCalls || fields["line"].empty()) return {};
  progress.CurrentLine = *at;
  progress.Chapter = std::atoi(fields["chapter"].c_str());
  progress.Part = std::atoi(fields["part"].c_str());
  progress.Room = fields["room"];
  progress.Person = fields["person"];
  progress.Music = fields["music"];
  return progress;
}

}  // namespace Kas::Standin
