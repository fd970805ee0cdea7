#include "engine/scene/Enum.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "engine/Text.h"

namespace Kas {

/// Reads the names from the string in which GCC or Clang lists them: "... = {Mode::Hidden, Mode::Open, (Mode)2, ...".
EnumNames::EnumNames(const char* members) {
  auto list = std::string_view(members);
  list.remove_prefix(list.find_first_of("{<", list.rfind("= ")) + 1);
  for (auto member : SplitList(list)) {
    names_.push_back(member.starts_with('(') ? std::string_view() : member.substr(member.rfind(':') + 1));
  }
}

int64_t EnumNames::Parse(std::string_view text) const {
  int64_t value = 0;
  auto words = SplitList(text);
  for (auto word : words) {
    auto name = std::find_if(names_.begin(), names_.end(), [&](auto each) { return IsSameWord(each, word); });
    auto number = name == names_.end() ? ToNumber<int64_t>(word) : name - names_.begin();
    if (!number) {
      std::string all;
      for (auto each : names_)
        if (!each.empty()) all += fmt::format(" {}", each);
      throw std::invalid_argument(fmt::format("'{}' is not one of{}", word, all));
    }
    value |= *number;
  }
  if (words.empty()) throw std::invalid_argument("a name is missing");
  return value;
}

std::string EnumNames::ToString(int64_t value) const {
  bool hasName = value >= 0 && size_t(value) < names_.size() && !names_[value].empty();
  return hasName ? std::string(names_[value]) : std::to_string(value);
}

}  // namespace Kas
