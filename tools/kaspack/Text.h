#pragma once

#include <fmt/format.h>

#include <stdexcept>
#include <string_view>

#include "engine/Text.h"
#include "engine/Unicode.h"

/// Small helpers for the tables that people write.
namespace Kas {

/// Calls `call` for each line that isn't empty or a comment. Errors in lines are collected, and thrown together after
/// the last one, with their line numbers.
template <class Call>
void ForEachLine(std::string_view file, std::string_view text, Call call) {
  int number = 0;
  std::string mistakes;
  for (auto line : Split(SkipByteOrderMark(text), '\n')) {
    number++;
    line = Trim(line);
    if (line.empty() || line.starts_with('#')) continue;
    try {
      call(line);
    } catch (const std::exception& error) {
      mistakes += fmt::format("{}{}:{}: {}", mistakes.empty() ? "" : "\n", file, number, error.what());
    }
  }
  if (!mistakes.empty()) throw std::runtime_error(mistakes);
}

}  // namespace Kas
