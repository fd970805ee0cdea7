#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>
#include <string_view>

#include "engine/Text.h"
#include "engine/Unicode.h"

/// Small helpers for the tables that people write.
namespace Kas {

/// A mistake at a position in a file: "2: " and the reason. Whoever catches it puts the file's name and ":" before it.
struct LineError : std::runtime_error {
  LineError(std::string_view file, size_t position, std::string_view reason)
      : runtime_error(fmt::format("{}: {}", 1 + std::ranges::count(file.substr(0, position), '\n'), reason)) {}
};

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
