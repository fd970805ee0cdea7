#pragma once

#include <fmt/format.h>

#include <stdexcept>
#include <string_view>

#include "engine/Text.h"

/// Small helpers for the tables that people write.
namespace Kas {

/// Hands out the lines that aren't empty or a comment; an error gets the place.
template <class Call>
void ForEachLine(std::string_view file, std::string_view text, Call call) {
  int number = 0;
  for (auto line : Split(text, '\n')) {
    number++;
    line = Trim(line);
    if (line.empty() || line.starts_with('#')) continue;
    try {
      call(line);
    } catch (const std::exception& error) {
      throw std::runtime_error(fmt::format("{}:{}: {}", file, number, error.what()));
    }
  }
}

}  // namespace Kas
